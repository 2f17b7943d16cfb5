/*
 * Turns the node's entity into a request for an actor, by reading the ports and writing the
 * results into components: which actor, for how long and with what loot. GetComponentTypes names
 * the components that the entity is made with, and Init fills them. The node itself only binds its
 * own entity to the Self port.
 */
#include "battle/abilities/nodes/flow/actor_spawn_node.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/model/appear_times.h"
#include "battle/match/loot/loot_drop_components.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Effect::EffectReferenceComponent;
using Component::Lifecycle::DeactivationTimer;
using Component::Spawn::SummonActorId;
using Component::Spawn::SummonDuration;
using Component::Teams::TeamId;
using Server::Component::Loot::LootContainer;

void ActorSpawnPart::Init(const EffectContext& context, Entity entity)
{
    // Without a config nothing below is set, not even the identity.
    auto* config = SpawnActorConfig.GetValue(context);
    if (!config)
        return;

    auto times = config->Blueprint ? config->Blueprint->FindComponent<Configs::AppearTimes>() : nullptr;
    // A port counts only above 0: with the port at 0 and a usual time of 1.5 the result is 1.5,
    // with the port at 2 it is 2. EndSpawnDuration defaults to 1, so it beats the looks unless it
    // is set to 0 or less.
    auto chosen = [&](const DataInputPort<float>& port, float usual) {
        float seconds = port.GetValue(context);
        return seconds > 0 ? seconds : usual;
    };
    // The lifetime has no usual value to fall back on, so a negative one becomes 0 before it
    // enters the total.
    float live = Duration.GetValue(context);
    SummonDuration duration{chosen(StartSpawnDuration, times ? times->AppearAnimationLifeTime : 0),
                            chosen(EndSpawnDuration, times ? times->AppearEndBlueprintLifeTime : 0),
                            live < 0 ? 0 : live};

    LootContainer loot{};
    if (ActorDropsLoot.GetValue(context))
    {
        // The port's table wins, and the actor's own is asked for only when the port gives none.
        // When loot is off, the container stays as it was value-initialized.
        auto* table = ActorDropTable.GetValue(context);
        loot.LootDropTableId = ResourceId<Configs::LootDropTable>::GetId(table ? table : config->GetLootDropTable());
    }

    auto& entities = context.EntityManager();
    auto step = static_cast<float>(Lib::Engine::Clock::FixedStep());
    entities.Set(entity, Lib::Engine::Deref(context.IdentityFabric).AllocateIdentity());
    entities.Set(entity, EffectReferenceComponent{context.Effect});
    entities.Set(entity, DeactivationTimer(duration.TotalDuration(), step));
    entities.Set(entity, SummonActorId{ResourceId<Configs::Actor::ActorConfig>::GetId(config)});
    entities.Set(entity, duration);
    entities.Set(entity, loot);
    // The team is not among the types of GetComponentTypes, so it is added here, while the
    // components above are set.
    if (auto* team = entities.Find<TeamId>(context.EffectComponent.Caster))
        entities.Add(entity, *team);
}

// A request has a team only when its caster has one.
ECS::Archetype ActorSpawnPart::GetComponentTypes()
{
    return ECS::Archetype::Of<Component::Identity, EffectReferenceComponent, DeactivationTimer, SummonActorId,
                              SummonDuration, LootContainer>();
}

void ActorSpawnPart::Describe(Lib::Engine::TypeBuilder<ActorSpawnPart>& type)
{
    type.Define<NodePart>({
        FIELD(OnActorSpawned),
        FIELD(OnActorDead),
        FIELD(Duration),
        FIELD(StartSpawnDuration),
        FIELD(EndSpawnDuration),
        FIELD(ActorDropsLoot),
        FIELD(ActorDropTable),
        FIELD(SpawnActorConfig),
    });
}

void ActorSpawnNode::OnEnable()
{
    ACompositeEcsNode::OnEnable();
    // Looked up from the context at each read, because the entity belongs to the running effect
    // and not to the node.
    Self.Bind([this](const EffectContext& context) { return GetEntity(context); });
}

void ActorSpawnNode::Describe(Lib::Engine::TypeBuilder<ActorSpawnNode>& type)
{
    type.Define<ACompositeEcsNode>({
        FIELD(Transform),
        FIELD(ActorSpawnPart),
        FIELD(Self),
    });
}

}
