#pragma once

#include <string_view>

namespace App::Statistics::Client
{

// What telemetry calls the screens.
struct ScreenNames
{
    struct Meta
    {
        static constexpr std::string_view MAIN = "MetaMain";
        static constexpr std::string_view TUTORIAL = "MetaTutorial";
        static constexpr std::string_view PROFILE = "MetaProfile";
        static constexpr std::string_view STATS = "PlayerStats";
        static constexpr std::string_view INVENTORY_MENU = "MetaInventory";
        static constexpr std::string_view IMPROVEMENT = "MetaImprovement";
        static constexpr std::string_view LEAGUE = "MetaLeague";
        static constexpr std::string_view STORE = "MetaStore";
        static constexpr std::string_view LOOTBOX = "MetaLootBox";
        static constexpr std::string_view START_CLASS_SELECTION = "StartClassMenu";
        static constexpr std::string_view SOCIAL_AUTH = "MetaSocialAuth";
        static constexpr std::string_view SOCIAL_AUTH_PROGRESS_RESTORE = "MetaProgressRestore";
        static constexpr std::string_view PLAYER_CLASS_SELECTION = "MetaClassSelection";
        static constexpr std::string_view FRIENDS = "MetaFriends";
        static constexpr std::string_view FRIENDS_TAB_FRIENDS = "MetaFriendsTabFriends";
        static constexpr std::string_view FRIENDS_TAB_POSSIBLE = "MetaFriendsTabPossible";
        static constexpr std::string_view FRIENDS_TAB_REQUESTS = "MetaFriendsTabRequests";
        static constexpr std::string_view CHAT = "MetaChat";
        static constexpr std::string_view BATTLE_PASS_PURCHASE = "ZezaviPassBuyScreen";
        static constexpr std::string_view BATTLE_PASS_REWARDS = "ZezaviPassRewardScreen";
        static constexpr std::string_view BATTLE_PASS_DAILY_TASKS = "ZezaviPassDailyQuestScreen";
        static constexpr std::string_view BATTLE_PASS_WEEKLY_TASKS = "ZezaviPassWeeklyQuestScreen";
        static constexpr std::string_view BATTLE_PASS_SEASON_TASKS = "ZezaviPassSeasonQuestScreen";
        static constexpr std::string_view BATTLE_PASS_INFO = "ZezaviPassInfoScreen";
        static constexpr std::string_view RATE_US = "RateUs";
        static constexpr std::string_view ZARVIKOPEDIA = "Zarvikopedia";
        static constexpr std::string_view LEADERBOARD_GLOBAL = "LeaderboardGlobalScreen";
        static constexpr std::string_view LEADERBOARD_CLASS = "Leaderboard{0}Screen"; // the class's id
        static constexpr std::string_view MICRO_LEAGUES = "MicroLeaguesScreen";
        static constexpr std::string_view MICRO_LEAGUES_NO_REWARD = "MicroLeaguesNoRewardPopup";
        static constexpr std::string_view MICRO_LEAGUES_REWARD = "MicroLeaguesRewardPopup";
        static constexpr std::string_view MICRO_LEAGUES_WITH_STAGES_REWARD_UP = "MicroLeaguesRewardUpPopup";
        static constexpr std::string_view MICRO_LEAGUES_WITH_STAGES_REWARD_STAYS = "MicroLeaguesRewardStaysPopup";
        static constexpr std::string_view MICRO_LEAGUES_WITH_STAGES_REWARD_DOWN = "MicroLeaguesRewardDownPopup";
    };

    struct Battle
    {
        static constexpr std::string_view DEPLOY_MAP = "BattleDeployMap";
        static constexpr std::string_view MATCH_RESULTS = "BattleMatchResults";
        static constexpr std::string_view MATCH_REWARD = "BattleMatchReward";
    };
};

// Why a popup is shown.
struct ShowContentReasons
{
    static constexpr std::string_view NEW_OFFER = "new_offer";
};

}
