/*
 * Holds the root config, from which the other configs are reached. Its members come in three
 * kinds: settings held by value, AB references that follow the A/B flags, and plain pointers that
 * stay with the one object they name. Values need the full headers included here, while for the
 * other two the declarations from forward.h are enough.
 */
#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/loot/general_loot_config.h"
#include "config/meta/statistics_config.h"
#include "config/scenarios/general_config.h"
#include "config/stats/player_config.h"
#include "engine/assets/asset.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The root of all game rules and content. Reached through GameConfigProvider. Whoever reads a member also includes
// the header of its config.
class GameConfig : public Lib::Engine::Asset, public IStatsConfigOwner
{
public:
    // Many members share the name of their type. The Configs:: in front keeps the type reachable,
    // as the plain name means the member inside this class.
    Configs::GeneralConfig GeneralConfig;
    Configs::PlayerConfig PlayerConfig;
    Configs::GeneralLootConfig GeneralLootConfig;
    // Plain pointers start as null and stay so until something sets them.
    Configs::FloatingTextConfigBundle* FloatingTextConfigBundle = nullptr;
    Configs::FloatingTextColorsConfig* FloatingTextColorsConfig = nullptr;
    std::uint32_t DeathDelay = 5; // seconds in which a player counts as dying
    Configs::StatisticsConfig ServerStatisticsConfig;
    AB<Configs::RewardConfig> RewardConfig;
    AB<Configs::BotGeneratorConfig> DefaultBotGeneratorConfig;
    // Two references of one type, so the tutorial can have a death zone with rules of its own.
    AB<Configs::DeathZoneConfig> DeathZone;
    AB<Configs::DeathZoneConfig> TutorialDeathZone;
    AB<Configs::SkillsConfig> Skills;
    AB<Configs::PlayerClassSetConfig> Classes;
    AB<Configs::ItemsConfig> Items;
    AB<Configs::OffersConfig> Offers;
    AB<Configs::NotificationConfig> Notifications;
    AB<Configs::AstralWorldConfig> AstralWorldConfig;
    AB<Configs::ScenarioCollectionConfig> ScenarioCollectionConfig;
    // From App::Settings::Resource, unlike BotsBankConfig on the next line, which is one of
    // Configs.
    AB<App::Settings::Resource::BotsConfig> BotsConfig;
    AB<Configs::BotsBankConfig> BotsBankConfig;
    AB<Configs::MobSpawnConfig> MobSpawnConfig;
    AB<Configs::LootSpawnConfig> LootSpawnConfig;
    AB<Configs::ChestSpawnConfig> ChestSpawnConfig;
    AB<Configs::ItemFuseConfig> FuseConfig;
    AB<Configs::LeagueConfig> LeagueConfig;
    AB<Configs::StartClassesConfig> StartClassesConfig;
    AB<Configs::StoreConfig> StoreConfig;
    AB<Configs::TutorialConfig> TutorialConfig;
    AB<Configs::CratesConfig> CratesConfig;
    // Not an AB reference: a flag can change this one only through a variant of the whole
    // GameConfig that points elsewhere.
    Configs::BattlePassConfig* BattlePassConfig = nullptr;
    Configs::BattlePassTasksConfig* BattlePassTasksConfig = nullptr;
    Configs::CurrencyIconConfig* CurrencyIconConfig = nullptr;
    AB<Configs::RateUsConfig> RateUsConfig;
    AB<Configs::ZarvikopediaConfig> ZarvikopediaConfig;
    AB<App::Settings::Resource::TeamConfig> TeamConfig;
    Configs::PlayerIconConfig* PlayerIconConfig = nullptr;
    AB<Configs::GearScoreConfig> GearScoreConfig;
    AB<Configs::MatchmakingConfig> MatchmakingConfig;
    AB<Configs::AdMegacrateConfig> AdMegacrateConfig;
    Configs::AdPlacementsConfig* AdPlacementsConfig = nullptr;
    Configs::StoreAdPlacementsConfig* StoreAdPlacementsConfig = nullptr;
    AB<Configs::Visibility::VisibilityConfig> VisibilityConfig;
    AB<Configs::MicroLeagueConfig> MicroLeagueConfig;
    AB<Configs::MicroLeagueWithStagesConfig> MicroLeagueWithStagesConfig;
    AB<Configs::MicroLeagueScenariosConfig> MicroLeagueScenariosConfig;
    AB<Configs::MetaTutorialConfig> MetaTutorialConfig;

    // The reference leads into this very object. Whoever keeps it while the A/B flags change stays
    // with the stats of the variant that it was taken from, so ask GameConfigProvider again for
    // the current ones.
    const IBaseStats& GetStatsConfig() const override { return PlayerConfig.Stats; }

    static void Describe(Lib::Engine::TypeBuilder<GameConfig>& type);
};

}
