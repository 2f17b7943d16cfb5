/*
 * Describes the settings common to all players to the type system, with names in the data that
 * differ from the members' for the loot table and the two low-health values.
 */
#include "config/stats/player_config.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void PlayerConfig::Describe(Lib::Engine::TypeBuilder<PlayerConfig>& type)
{
    type.Define({
        FIELD(DefaultPlayerType),
        FIELD(Stats),
        FIELD(PlayerLootDropTable, .Json = "_abPlayerLootDrop"),
        FIELD(ColliderRadius),
        FIELD(SlidingAngle),
        FIELD(LowHpThreshold, .Json = "_lowHpThreshold"),
        FIELD(LowHpFadeDuration, .Json = "_lowHpFadeDuration"),
        FIELD(CanceledSpoilerColor),
        FIELD(AttackPreparationAnimator),
    });
}

}
