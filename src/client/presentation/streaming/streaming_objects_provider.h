#pragma once

#include "client/presentation/streaming/streaming_object.h"
#include "engine/scene/scene_behaviour.h"

#include <memory>
#include <vector>

namespace App::Client::Battle::Graphics::Streaming
{

struct SceneData;

// The pool of a map's streamed objects. All copies are made at the start; after that they only move and switch.
class StreamingObjectsProvider final : public Lib::Engine::SceneBehaviour
{
public:
    // The prototypes themselves become the first copies.
    void Initialize(const SceneData& sceneData);

    // With none to spare it logs an error and makes one more.
    AStreamingObject& GetStreamingObject(std::int32_t prototypeId, const Lib::Engine::Vector3& position,
                                         const Lib::Engine::Quaternion& rotation, const Lib::Engine::Vector3& scale);
    // Whatever was done to it, it is as its prototype again.
    void ReturnStreamingObject(std::int32_t prototypeId, AStreamingObject& copy);

    static void Describe(Lib::Engine::TypeBuilder<StreamingObjectsProvider>& type);

private:
    struct Stock
    {
        Lib::Engine::Ref<Lib::Engine::SceneNode> Prototype;
        bool CastsShadows;
        std::vector<std::unique_ptr<AStreamingObject>> Copies{};
        std::vector<AStreamingObject*> Spare{};
    };

    void AddCopy(std::int32_t prototypeId, Lib::Engine::SceneNode& node);

    Lib::Engine::Ref<Lib::Engine::SceneNode> _root;
    std::vector<Stock> _stocks; // by prototype id
};

}
