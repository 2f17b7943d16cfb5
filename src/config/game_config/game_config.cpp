/*
 * Describes the root config to the type system, field by field. The list covers all data members
 * of GameConfig in the order of their declaration, so a member added to the class needs its entry
 * here too.
 */
#include "config/game_config/game_config.h"

#include "config/ab/ab_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void GameConfig::Describe(Lib::Engine::TypeBuilder<GameConfig>& type)
{
    // The Json and Former strings are separate from the C++ names, so renaming a member doesn't
    // change them, and they can't be derived from it: DefaultBotGeneratorConfig has the key
    // _botGeneratorConfig, and the Former name of LeagueConfig is spelled LeageConfig. Keep such
    // spellings as they are, since data is matched by the exact text. Entries without a Json
    // string give FIELD nothing but the member, so look at those with care before renaming one.
    // IStatsConfigOwner is a base of the class but isn't among the types given to Define.
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(GeneralConfig),
        FIELD(PlayerConfig),
        FIELD(GeneralLootConfig),
        FIELD(FloatingTextConfigBundle),
        FIELD(FloatingTextColorsConfig),
        FIELD(DeathDelay),
        FIELD(ServerStatisticsConfig),
        FIELD(RewardConfig, .Json = "_rewardConfig", .Former = "RewardConfig"),
        FIELD(DefaultBotGeneratorConfig, .Json = "_botGeneratorConfig"),
        FIELD(DeathZone, .Json = "_deathZone", .Former = "DeathZone"),
        FIELD(TutorialDeathZone, .Json = "_tutorialDeathZone"),
        FIELD(Skills, .Json = "_skills", .Former = "Skills"),
        FIELD(Classes, .Json = "_classes"),
        FIELD(Items, .Json = "_items", .Former = "Items"),
        FIELD(Offers, .Json = "_offers", .Former = "Offers"),
        FIELD(Notifications, .Json = "_notifications", .Former = "Notifications"),
        FIELD(AstralWorldConfig, .Json = "_astralWorldConfig", .Former = "AstralWorldConfig"),
        FIELD(ScenarioCollectionConfig, .Json = "_scenarioCollectionConfig", .Former = "ScenarioCollectionConfig"),
        FIELD(BotsConfig, .Json = "_botsConfig"),
        FIELD(BotsBankConfig, .Json = "_botsBankConfig"),
        FIELD(MobSpawnConfig),
        FIELD(LootSpawnConfig),
        FIELD(ChestSpawnConfig),
        FIELD(FuseConfig, .Json = "_fuseConfig", .Former = "FuseConfig"),
        FIELD(LeagueConfig, .Json = "_leagueConfig", .Former = "LeageConfig"),
        FIELD(StartClassesConfig, .Json = "_startClassesConfig", .Former = "StartClassesConfig"),
        FIELD(StoreConfig, .Json = "_storeConfig", .Former = "StoreConfig"),
        FIELD(TutorialConfig, .Json = "_tutorialConfig"),
        FIELD(CratesConfig),
        FIELD(BattlePassConfig),
        FIELD(BattlePassTasksConfig),
        FIELD(CurrencyIconConfig),
        FIELD(RateUsConfig, .Json = "_rateUsConfig"),
        FIELD(ZarvikopediaConfig, .Json = "_zarvikopediaConfig"),
        FIELD(TeamConfig, .Json = "_teamConfig"),
        FIELD(PlayerIconConfig, .Json = "_playerIconConfig"),
        FIELD(GearScoreConfig, .Json = "_gearScoreConfig"),
        FIELD(MatchmakingConfig, .Json = "_matchmakingConfig"),
        FIELD(AdMegacrateConfig, .Json = "_adMegacrateConfig"),
        FIELD(AdPlacementsConfig),
        FIELD(StoreAdPlacementsConfig),
        FIELD(VisibilityConfig, .Json = "_visibilityConfig"),
        FIELD(MicroLeagueConfig, .Json = "_microLeagueConfig"),
        FIELD(MicroLeagueWithStagesConfig, .Json = "_microLeagueWithStagesConfig"),
        FIELD(MicroLeagueScenariosConfig, .Json = "_microLeagueScenariosConfig"),
        FIELD(MetaTutorialConfig, .Json = "_metaTutorialConfig"),
    });
}

}
