#pragma once

#include "battle/foundation/model/battle_view_type.h"
#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/stats/base_stats.h"
#include "engine/assets/ref.h"
#include "engine/base/color.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What holds for all players; a part of the root config.
struct PlayerConfig
{
    // of a player who has no valid profile yet
    Model::BattleViewType::PlayerType DefaultPlayerType = Model::BattleViewType::PlayerType::PlayerFemale;
    PlayerStats Stats;
    AB<Configs::PlayerLootDropTable> PlayerLootDropTable;
    float ColliderRadius = 0.5f;
    // degrees; who meets a wall at a flatter angle loses no speed
    float SlidingAngle = 45;
    // the share of health below which the screen warns, and the seconds in which it does so
    float LowHpThreshold = 0;
    float LowHpFadeDuration = 0;
    Lib::Engine::Color CanceledSpoilerColor;
    Lib::Engine::Ref<Lib::Engine::Asset> AttackPreparationAnimator;

    static void Describe(Lib::Engine::TypeBuilder<PlayerConfig>& type);
};

}
