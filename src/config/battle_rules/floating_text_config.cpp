/*
 * Describes three kinds of asset for floating texts to the type system: how one text moves, which
 * motion each kind of text uses, and the colours. They share this file but don't call one another.
 */
#include "config/battle_rules/floating_text_config.h"

#include "config/battle_rules/floating_text_colors_config.h"
#include "config/battle_rules/floating_text_config_bundle.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

void FloatingTextConfig::Describe(TypeBuilder<FloatingTextConfig>& type)
{
    // IABConfig is named here although the class derives from Asset alone in C++. As an example of
    // the limits, a RandomPositionDev of 0.2 with a MaxPositionSigma of 5 allows a deviation of 1
    // metre.
    type.Define<Asset, IABConfig>({
        FIELD(Duration, .Tooltip = "Duration that the floating exists for in seconds."),
        FIELD(MainPosition),
        FIELD(RandomPositionDev),
        FIELD(MaxPositionSigma),
        FIELD(MainDirection),
        FIELD(RandomDirectionDev),
        FIELD(DistanceOverTime),
        FIELD(ScaleOverTime),
        FIELD(AlphaOverTime),
    });
}

void FloatingTextConfigBundle::Describe(TypeBuilder<FloatingTextConfigBundle>& type)
{
    // One field for each kind of text, so a critical hit can float differently from a miss.
    type.Define<Asset>({
        FIELD(CriticalFloatingTextConfig),
        FIELD(DpsFloatingTextConfig),
        FIELD(InstantDamageFloatingTextConfig),
        FIELD(StatusFloatingTextConfig),
        FIELD(MissFloatingTextConfig),
        FIELD(ImmuneFloatingTextConfig),
    });
}

void FloatingTextColorsConfig::Describe(TypeBuilder<FloatingTextColorsConfig>& type)
{
    // The list matches the nine colours of the header; a tenth would need an entry here as well.
    type.Define<Asset>({
        FIELD(PlayerNegativeColor),
        FIELD(EnemyNegativeColor),
        FIELD(FriendNegativeColor),
        FIELD(PlayerPositiveColor),
        FIELD(EnemyPositiveColor),
        FIELD(FriendPositiveColor),
        FIELD(MissColor),
        FIELD(ImmuneColor),
        FIELD(StatusColor),
    });
}

}
