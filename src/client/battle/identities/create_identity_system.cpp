#include "client/battle/identities/create_identity_system.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "client/battle/identities/destroy_identities_system.h"
#include "client/battle/world/camera_proxy.h"
#include "core/logging/debug_logger.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/ecs/world.h"
#include "engine_support/pooling/object_pool.h"

namespace Mechanic::Battle::Impl::Client::System
{

using App::Client::Battle::Audio::AudioEffect;
using Component::PacketFrameComponent;
using Component::TagDataFromServer;
using Lib::Engine::SceneNode;
using Lib::Engine::Logging::DebugLogger;
using Lib::Engine::Pooling::ObjectPool;
using Shared::Component::Identity;
using Shared::Component::Actor::ActorIdComponent;
using Shared::Component::Casting::SpoilerComponent;
using Shared::Component::Effect::FeedbackComponent;
using Shared::Component::Loot::LootComponent;
using Shared::Component::Motion::Status::StatusFeedbackComponent;
using Shared::Component::Snapshot::TagPlayer;

void CreateIdentitySystem::OnCreate()
{
    RequireSingleton<Shared::BattleRandomSeed>();
    RequireSingleton<CameraProxy>();

    _shown = MakeQuery()
                 .All<TagDataFromServer, PacketFrameComponent, Identity>()
                 .Any<TagPlayer, FeedbackComponent, StatusFeedbackComponent, ActorIdComponent, LootComponent,
                      SpoilerComponent, AudioEffect>();
    IdentityMap.reserve(500);
}

void CreateIdentitySystem::OnUpdate()
{
    auto& destruction = *World().FindSystem<DestroyIdentitiesSystem>();

    _shown.ForEach([&](Entity data, Identity& identity, PacketFrameComponent& frame) {
        if (destruction.WasDestroyedAfter(identity.Value, frame.Value))
        {
            EntityManager().DestroyEntity(data);
            return;
        }

        // an effect's view also ends with that of its target
        if (EntityManager().Exists(FindView(identity.Value)))
            return;

        if (IdentityMap.size() >= MOST_VIEWS)
            destruction.DestroyAllClientIdentities();

        try
        {
            CreateView(data, identity.Value);
        }
        catch (const Lib::Engine::Error& error)
        {
            DebugLogger::LogError("CreateIdentitySystem",
                                  Lib::Engine::Format("No view for {0}: {1}", identity.ToString(), error.what()));
        }
    });
}

void CreateIdentitySystem::CreateView(Entity data, std::uint32_t identity)
{
    auto& entities = EntityManager();

    if (entities.Has<TagPlayer>(data))
        CreatePlayer(data, identity);
    else if (entities.Has<FeedbackComponent>(data))
        CreateFeedback(data, identity);
    else if (entities.Has<StatusFeedbackComponent>(data))
        CreateStatusFeedback(data, identity);
    else if (entities.Has<ActorIdComponent>(data))
        CreateActor(data, identity);
    else if (entities.Has<LootComponent>(data))
        CreateLoot(data, identity);
    else if (entities.Has<SpoilerComponent>(data))
        CreateSpoiler(data, identity);
    else
        CreateSound(data, identity);
}

CreateIdentitySystem::View CreateIdentitySystem::CreateGo(std::uint32_t identity, const SceneNode* blueprint)
{
    return Register(identity, ObjectPool::Take(blueprint, nullptr));
}

CreateIdentitySystem::View CreateIdentitySystem::Register(std::uint32_t identity, SceneNode& node)
{
    auto link = node.FindComponent<ECS::SceneNodeEntity>();
    auto* proxy = link ? EntityManager().Find<IdentityProxy>(link->Entity()) : nullptr;
    if (!proxy)
    {
        ObjectPool::ReturnOrDestroy(node);
        throw Lib::Engine::InvalidOperationError(node.Name() + " needs an IdentityProxy and a SceneNodeEntity.");
    }

    proxy->Value = identity;
    IdentityMap[identity] = link->Entity();
    return {node, link->Entity()};
}

}
