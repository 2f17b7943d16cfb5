#pragma once

#include "config/ab/ab.h"
#include "config/game_config/content_attribute.h"
#include "config/loot/loot_drop.h"
#include "config/stats/base_stats.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/base/color.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Lib::Engine
{

class Sprite;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What a player fights as: base stats, skills and the first weapon.
class PlayerClassConfig : public Lib::Engine::Asset, public ILootDrop
{
public:
    std::string MetaUid;
    std::string LocalizationId;
    Lib::Engine::Ref<Lib::Engine::Sprite> CardIcon;
    Lib::Engine::Ref<Lib::Engine::Sprite> SquareIcon;
    Lib::Engine::Ref<Lib::Engine::Sprite> InGameIcon;
    Lib::Engine::Color Color = Lib::Engine::Color::White();
    std::int32_t TokensForDuplicate = 0; // nothing reads it

    std::vector<AB<CardConfig>> Skills{3};
    AB<WeaponConfig> DefaultWeapon; // none for that of everybody
    AB<Configs::LeagueConfig> LeagueConfig;

    // From level 1 on. There is no way up beyond their ends.
    std::vector<std::int32_t> TokenRequirementPerLevel;
    std::vector<std::int32_t> FeePerLevel; // in soft currency
    std::vector<PlayerBaseStats> StatsPerLevel;

    // for matchmaking
    std::int32_t GearScoreBase = 0;
    std::int32_t GearScorePerLevel = 0;

    // healing by itself, out of combat
    bool IsAutoHealEnabled = false;
    std::int32_t TimeToActivate = 0; // seconds
    float HealPercent = 0;           // of the largest health, each time
    float HealRate = 0;              // times in a second

    ContentAttribute Attributes;

    std::string NameKey() const { return "player_class." + LocalizationId + ".name"; }
    std::string DescriptionKey() const { return "player_class." + LocalizationId + ".desc"; }

    // Lives as long as the class. A level that it lacks counts as the first one.
    const PlayerBaseStats& GetStatsForLevel(int level) const;

    static void Describe(Lib::Engine::TypeBuilder<PlayerClassConfig>& type);
};

}
