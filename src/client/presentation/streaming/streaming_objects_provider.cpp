#include "client/presentation/streaming/streaming_objects_provider.h"

#include "client/presentation/streaming/scene_data.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"
#include "engine/render/renderer.h"
#include "engine/scene/copying.h"

namespace App::Client::Battle::Graphics::Streaming
{

using namespace Lib::Engine;

void StreamingObjectsProvider::Initialize(const SceneData& sceneData)
{
    _root = &MakeNode("StreamingObjectsRoot", &Node());
    for (std::int32_t id = 0; id < std::ssize(sceneData.PrototypeIdToCount); ++id)
    {
        auto& prototype = *sceneData.IdToPrototype.at(id);
        _stocks.push_back({&prototype, prototype.FindComponent<Renderer>()->CastsShadows});
        prototype.SetParent(_root.Get(), false);
        AddCopy(id, prototype);
        for (std::int32_t made = 1; made < sceneData.PrototypeIdToCount[id]; ++made)
            AddCopy(id, Instantiate(prototype, _root.Get()));
    }
}

AStreamingObject& StreamingObjectsProvider::GetStreamingObject(std::int32_t prototypeId, const Vector3& position,
                                                               const Quaternion& rotation, const Vector3& scale)
{
    auto& stock = _stocks.at(prototypeId);
    if (stock.Spare.empty())
    {
        Logging::DebugLogger::LogError("Error in cached objects. Couldn't find a spare streaming object with name " +
                                       stock.Prototype->Name() + " creating a new one.");
        AddCopy(prototypeId, Instantiate(*stock.Prototype, _root.Get()));
    }

    auto& copy = *stock.Spare.back();
    stock.Spare.pop_back();
    copy.SetPosition(position, rotation, scale);
    copy.Activate(true);
    return copy;
}

void StreamingObjectsProvider::ReturnStreamingObject(std::int32_t prototypeId, AStreamingObject& copy)
{
    auto& stock = _stocks.at(prototypeId);
    stock.Spare.push_back(&copy);
    copy.GetRenderer().Node().SetActive(true);
    copy.GetRenderer().CastsShadows = stock.CastsShadows;
    copy.Activate(false);
}

void StreamingObjectsProvider::AddCopy(std::int32_t prototypeId, SceneNode& node)
{
    auto& renderer = *node.FindComponent<Renderer>();
    auto& copies = _stocks[prototypeId].Copies;
    if (auto particles = node.FindComponent<ParticleSystem>())
        copies.push_back(std::make_unique<StreamingObjectParticleSystem>(*particles, renderer));
    else
        copies.push_back(std::make_unique<StreamingObjectRenderer>(renderer));
    // on for a moment, so that it makes now what it draws with
    copies.back()->Activate(true);
    ReturnStreamingObject(prototypeId, *copies.back());
}

void StreamingObjectsProvider::Describe(TypeBuilder<StreamingObjectsProvider>& type)
{
    type.Define<SceneBehaviour>({});
}

}
