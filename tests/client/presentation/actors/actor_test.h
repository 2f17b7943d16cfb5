#pragma once

#include "client/presentation/equipment/mannequin.h"
#include "engine/render/renderer.h"
#include "engine/scene/scenes.h"
#include "engine_support/pooling/object_pool.h"
#include "tests/support/game_content_test.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace App::Client::Battle::Views::Equipment::Attachment;
using Lib::Engine::Ref;
using Lib::Engine::SceneNode;
using Lib::Engine::Pooling::ObjectPool;

// For tests with the game's own fighters and monsters.
class ActorTest : public GameContentTest
{
protected:
    static constexpr double FrameTime = 1.0 / 60;

    ActorTest() { ActivateSceneNow(MakeScene("Arena", Lib::Engine::SceneMode::Single)); }

    ~ActorTest() override
    {
        Lib::Engine::DestroyAllScenes();
        Lib::Engine::RunFrame(0);
    }

    template <class T = SceneNode>
    static T& Load(const std::string& address)
    {
        return *Lib::Engine::Catalogue::Load<T>(address).WaitForCompletion();
    }

    static SceneNode& Take(const std::string& address) { return ObjectPool::Take(&Load(address), nullptr); }

    static void Pass(double seconds)
    {
        for (double passed = 0; passed < seconds - 1e-6; passed += FrameTime)
            Lib::Engine::RunFrame(FrameTime);
    }

    // until all requests that can be met are
    static void Settle(const Mannequin& mannequin)
    {
        do
            Pass(FrameTime);
        while (mannequin.AttachmentLoadingState() != ContentLoadingState::None);
        Pass(5 * FrameTime);
    }

    template <class TRequest>
    static TRequest Piece(const std::string& name)
    {
        TRequest request;
        request.AttachmentReference = decltype(request.AttachmentReference)("Wear/" + name);
        return request;
    }

    static HeadAttachmentRequest Head(const std::string& name, bool hidesCollar = false)
    {
        auto request = Piece<HeadAttachmentRequest>("Armor/" + name + "_Male");
        request.HideCollar = hidesCollar;
        return request;
    }

    static auto Body(const std::string& name) { return Piece<BodyAttachmentRequest>("Armor/" + name + "_Male"); }
    static auto Legs(const std::string& name) { return Piece<LegsAttachmentRequest>("Armor/" + name + "_Male"); }
    static auto Wings(const std::string& name) { return Piece<WingsAttachmentRequest>("Wings/" + name); }
    static auto Weapon(const std::string& name) { return Piece<WeaponAttachmentRequest>("Weapons/" + name); }

    static std::vector<Lib::Engine::Renderer*> ShownRenderers(const SceneNode& root)
    {
        std::vector<Lib::Engine::Renderer*> renderers;
        root.FindComponentsBelow(renderers);
        return renderers;
    }

    // without the sex and the number in its pool
    static std::string ShortName(const Lib::Engine::Object& object)
    {
        return object.Name().substr(0, object.Name().find_first_of("_ "));
    }
};

}
