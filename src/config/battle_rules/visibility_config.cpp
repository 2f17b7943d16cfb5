/*
 * Describes the bush and visibility settings to the type builder, with tooltips for those whose
 * effect isn't plain from the name.
 */
#include "config/battle_rules/visibility_config.h"

#include "config/ab/ab_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Visibility
{

void VisibilityConfig::Describe(Lib::Engine::TypeBuilder<VisibilityConfig>& type)
{
    // The fields are private, but Describe is a static member and so may name them. No JSON names
    // are given here, unlike in configs whose members and data are spelled differently, so the
    // underscored member names are what the builder gets; keep that in mind when renaming one.
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(_bushesVisibleRadius,
              .Tooltip = "Radius which is set to actors in bushes. This used for visibility calculations."),
        FIELD(_bushesGrassBendRadius),
        FIELD(_mobsTimeToChaseAfterTargetNotVisible,
              .Tooltip = "When a mob loses its target in bushes or building, the mob chases the target for a duration "
                         "in this range."),
        FIELD(_visibilityInBushesAfterAbilityUse,
              .Tooltip = "After an actor in bushes uses ability with RevealsCasterInBushes that set to true, the actor "
                         "becomes visible for everyone for this duration."),
        FIELD(_visibilityInBushesAfterReceivingDamage,
              .Tooltip = "After an actor in bushes receives any damage the actor becomes visible for everyone for this "
                         "duration."),
        FIELD(_invisibleInBushesStatusConfig),
    });
}

}
