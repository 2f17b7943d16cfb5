/*
 * Reads the target entity from a port and returns it, whether or not it passes the collider check.
 * GetTarget runs that check through the free function CheckTarget, which also serves callers that
 * got their target elsewhere. A bad target shows in the log only, so callers get no sign of it.
 */
#include "battle/abilities/effects/specific_target_part.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/space/space_components.h"
#include "core/logging/debug_logger.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

void CheckTarget(const EffectContext& context, Entity target, bool allowColliderless)
{
    // The flag is tested first, so the component isn't looked up where colliderless targets are
    // allowed.
    if (!allowColliderless && !context.EntityManager().Has<Component::ColliderRadius>(target))
        Lib::Engine::Logging::DebugLogger::LogError("SpecificTargetSelector",
                                                    "Invalid target found in " + context.EffectConfig.Name() +
                                                        ": must be a character/actor/manual aim",
                                                    &context.EffectConfig);
}

Entity SpecificTargetPart::GetTarget(const EffectContext& context) const
{
    auto target = Target.GetValue(context);
    CheckTarget(context, target, AllowColliderlessTargets);
    return target;
}

void SpecificTargetPart::Describe(Lib::Engine::TypeBuilder<SpecificTargetPart>& type)
{
    type.Define<NodePart>({
        FIELD(Target),
        FIELD(AllowColliderlessTargets),
    });
}

}
