/*
 * Turns the settings of a rope node into components on the node's own entity when it starts. The
 * ports are read once, in Init, so later changes of their values don't reach a rope that already
 * hangs. From then on RopeSystem does the pulling, and it ends the rope early through the timer
 * set here.
 */
#include "battle/abilities/nodes/motion/rope_node.h"

#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Effect::EffectReferenceComponent;
using Component::Effect::RopeComponent;
using Component::Lifecycle::DeactivationTimer;

// One unit less than the radius itself, so that the far end still lies inside it and not on its
// edge.
float RopeNodePart::GetInterestRadius()
{
    return Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.InterestRadius - 1;
}

void RopeNodePart::Init(const EffectContext& context, Entity entity)
{
    auto& entities = context.EntityManager();
    auto step = static_cast<float>(Lib::Engine::Clock::FixedStep());
    entities.Set(entity, Lib::Engine::Deref(context.IdentityFabric).AllocateIdentity());
    entities.Set(entity, EffectReferenceComponent{context.Effect});
    entities.Set(entity, DeactivationTimer(Duration.GetValue(context), step));
    // BreakDistance is a plain field and no port: it is the same for all runs of the node,
    // whatever the context.
    entities.Set(entity, RopeComponent{Owner.GetValue(context).first, Target.GetValue(context).first,
                                       MaxDistance.GetValue(context), ShrinkSpeed.GetValue(context), BreakDistance});
}

// These are the four types that Init sets. Whoever adds a component there should add it here too.
ECS::Archetype RopeNodePart::GetComponentTypes()
{
    return ECS::Archetype::Of<Component::Identity, EffectReferenceComponent, DeactivationTimer, RopeComponent>();
}

void RopeNodePart::Describe(Lib::Engine::TypeBuilder<RopeNodePart>& type)
{
    type.Define<NodePart>({
        FIELD(Owner),
        FIELD(Target),
        FIELD(MaxDistance, .Tooltip = "If distance from owner to target is more than MaxDistance, then target moved to "
                                      "owner with PlayerConfig.Stats.MaxSpeed"),
        FIELD(ShrinkSpeed, .Tooltip = "Moves target to owner even if distance between them is less than MaxDistance."),
        FIELD(Duration),
        FIELD(BreakDistance,
              .Tooltip = "If distance from owner to target is more than BreakDistance, then rope destroyed"),
    });
}

}
