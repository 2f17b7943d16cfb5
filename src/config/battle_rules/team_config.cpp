/*
 * Picks teammates' colours and describes both the team config and the knock-down config that it
 * refers to through AB.
 */
#include "config/battle_rules/team_config.h"

#include "config/battle_rules/teammate_knock_down_config.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace App::Settings::Resource
{

Mechanic::Battle::Impl::Shared::Configs::TeammateKnockDownConfig* TeamConfig::TeammateKnockDownConfig() const
{
    return _teammateKnockDownConfig.Config();
}

Lib::Engine::Color TeamConfig::GetColorByTeammateId(std::int32_t id) const
{
    // With 4 colours, id 6 wraps to index 2. The 1 avoids a division by zero when there are no
    // colours. A negative id skips the remainder on purpose: -4 % 4 is 0, which would pass for a
    // valid index, whereas -4 itself is refused by At.
    auto count = std::max(1, static_cast<std::int32_t>(TeammateColors.size()));
    return Lib::Engine::At(TeammateColors, id < 0 ? id : id % count);
}

void TeamConfig::Describe(Lib::Engine::TypeBuilder<TeamConfig>& type)
{
    type.Define<Lib::Engine::Asset, Mechanic::IABConfig>({
        FIELD(TeammateColors, .Json = "_teammateColors"),
        FIELD(_teammateKnockDownConfig),
    });
}

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

void TeammateKnockDownConfig::Describe(Lib::Engine::TypeBuilder<TeammateKnockDownConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(RaiseRadius),
        FIELD(RaiseTime),
        FIELD(IdleAlpha),
        FIELD(IdleColor),
        FIELD(RaiseInProgressAlpha),
        FIELD(RaiseInProgressColor),
        FIELD(ColorTraversalCurve),
        FIELD(ColorTraversalSpeed),
    });
}

}
