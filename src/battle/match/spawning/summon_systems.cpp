#include "battle/match/spawning/summon_systems.h"

#include "battle/abilities/effects/node_calls.h"
#include "battle/abilities/nodes/flow/actor_spawn_node.h"
#include "battle/actors/summon_actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/match/loot/loot_drop_components.h"
#include "engine/base/checked.h"
#include "engine/ecs/command_buffer.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Spawn;
using Component::Identity;
using Component::Actor::ActorIdComponent;
using Component::Space::TransformComponent;
using Component::Stats::DelayDeathTimer;
using Component::Stats::TagInstantDeath;
using Lib::Engine::Deref;

void SpawnProcessSystem::OnCreate()
{
    _appearing = MakeQuery().All<InSpawnProcess, ActorIdComponent>().None<EndingSpawnProcess>();
    _ending = MakeQuery().All<EndingSpawnProcess>();
}

void SpawnProcessSystem::OnUpdate()
{
    _appearing.ForEach([&](Entity preview, InSpawnProcess& process) {
        process.SpawnTimer -= Time().Delta;
        if (process.SpawnTimer > 0)
            return;
        EntityManager().Add(preview, EndingSpawnProcess{process.EndSpawnTimer});
        PostUpdateCommands().Remove<InSpawnProcess>(preview);
        CreateActor(preview);
    });
    _ending.ForEach([&](Entity preview, EndingSpawnProcess& process) {
        process.CompleteSpawnTimer -= Time().Delta;
        if (process.CompleteSpawnTimer <= 0)
            PostUpdateCommands().DestroyEntity(preview);
    });
}

void SpawnProcessSystem::CreateActor(Entity preview)
{
    auto& entities = EntityManager();
    auto* place = entities.Find<TransformComponent>(preview);
    if (!place)
        return;

    // without its request a summon would have no team and no end
    auto* summoner = entities.Find<ActorSpawnReferenceComponent>(preview);
    if (summoner && !entities.IsAlive(summoner->Value))
        return;

    auto* config = entities.Get<ActorIdComponent>(preview).Value.Resource();
    Entity actor = CreateActorAtPosition(entities, _identities, place->Position, place->Rotation, Deref(config));
    if (!summoner)
        return;
    entities.Add(actor, *summoner);
    SetUpSummon(actor, summoner->Value);
}

void SpawnProcessSystem::SetUpSummon(Entity actor, Entity request)
{
    auto& entities = EntityManager();
    entities.Add<TagSummonedActor>(actor);
    if (auto* loot = entities.Find<Server::Component::Loot::LootContainer>(request))
        entities.Add(actor, *loot);
    if (auto* duration = entities.Find<SummonDuration>(request))
        entities.Add(actor, DelayDeathTimer{duration->LiveDuration});
    if (auto* team = entities.Find<Component::Teams::TeamId>(request))
        entities.Add(actor, *team);

    CallNode(_effects, *this, request, [&](Graph::ACompositeEcsNode& node, const Graph::EffectContext& context) {
        auto* part = node.TryGetNodePart<Graph::ActorSpawnPart>();
        if (!part)
            return;
        entities.Add(actor, KillsOwner{context.EffectComponent.Caster});
        part->OnActorSpawned.Invoke(context, actor);
    });
}

void SummonActorSystem::OnCreate()
{
    _requests = MakeQuery().All<SummonDuration, SummonActorId, TransformComponent, Identity>().None<TagSummonedActor>();
}

void SummonActorSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _requests.ForEach([&](Entity request, SummonDuration& duration, SummonActorId& id, TransformComponent& place,
                          Identity& identity) {
        // first, so that a request which fails is not tried in every tick
        entities.Add<TagSummonedActor>(request);
        auto* config = dynamic_cast<const Configs::Actor::ASummonActorConfig*>(id.Value.Resource());
        Entity preview =
            CreateActorPreviewAtPosition(entities, _identities, place.Position, place.Rotation, Deref(config));
        entities.Add(preview, InSpawnProcess{duration.StartSpawnDuration, duration.EndSpawnDuration});
        entities.Add(preview, ActorSpawnReferenceComponent{request, identity.Value});
    });
}

void DelayDeathSystem::OnCreate() { _mortal = MakeQuery().All<DelayDeathTimer>().None<TagInstantDeath>(); }

void DelayDeathSystem::OnUpdate()
{
    _mortal.ForEach([&](Entity actor, DelayDeathTimer& timer) {
        timer.Duration -= Time().Delta;
        if (timer.Duration <= 0)
            EntityManager().Add<TagInstantDeath>(actor);
    });
}

}
