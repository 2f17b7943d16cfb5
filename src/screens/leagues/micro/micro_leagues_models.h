#pragma once

#include "app/meta/micro_league_routes.h"
#include "config/meta/micro_league_config.h"
#include "config/meta/micro_league_with_stages_config.h"
#include "engine/loop/streams/observable_value.h"
#include "telemetry/client/micro_league_state.h"

// The standings of a micro-league as its screens list them. Ties go to the player everywhere.

namespace App::Client::Meta::Views::MicroLeagues
{

using Leaderboard::LeaderboardItemModel;
using Mechanic::Battle::Impl::Shared::Configs::CrateConfig;
using Mechanic::Battle::Impl::Shared::Configs::MicroLeagueConfig;
using Mechanic::Battle::Impl::Shared::Configs::MicroLeagueWithStagesConfig;
using Mechanic::MicroLeague::MicroLeagueWithStage;
using States::MicroLeagueState;

using ShowCrate = Lib::Engine::Delegate<void(const CrateConfig*)>;

struct CrateRewardData
{
    const CrateConfig* Crate = nullptr; // none for no reward
    ShowCrate ShowCrateInfo;
};

struct LeaderboardItemModelWrapper
{
    LeaderboardItemModel ItemModel;
    bool IsCurrentPlayer = false; // in the list; never the pinned row
    CrateRewardData Reward = {};
};

using Rows = std::vector<LeaderboardItemModelWrapper>;

// of the profile; empty until the server has told it
std::string PlayerName();

Rows GetPlayersAsLeaderboardItems(const MicroLeagueState& state);
LeaderboardItemModelWrapper BuildCurrentPlayerModel(const MicroLeagueState& state);

struct MicroLeaguesModel
{
    struct Block
    {
        MicroLeagueConfig::RewardInterval RewardInterval;
        Rows Players;
        ShowCrate OnCrateClicked;

        bool HasReward() const { return RewardInterval.Crate != nullptr; }
    };

    // one for each interval that somebody stands in
    static std::vector<Block> BuildLeaderboardBlocks(const MicroLeagueConfig& config, const MicroLeagueState& state,
                                                     const ShowCrate& showCrateInfo);
};

// Its blocks are those of its making.
struct MicroLeaguesWithStagesModel
{
    struct Block
    {
        enum class Fate
        {
            Up,
            Stay,
            Down
        };

        Rows Players;
        std::string TextKey;
        Fate Outcome = Fate::Stay;
    };

    // A league that the config lacks is an error entry, and has no blocks.
    MicroLeaguesWithStagesModel(const MicroLeagueWithStagesConfig& config, const MicroLeagueState& state,
                                ShowCrate showCrateInfo);

    const MicroLeagueWithStagesConfig& Config;
    const MicroLeagueWithStagesConfig::League* const League;
    const MicroLeagueWithStage CurrentPlayerMicroLeagueWithStage;
    const ShowCrate ShowCrateInfo;
    std::vector<Block> Leaderboard;
    Lib::Engine::ObservableValue<MicroLeagueWithStage> SelectedMicroLeagueWithStage;

    CrateRewardData RewardForPlace(const MicroLeagueWithStagesConfig::League& league, int place) const;
};

// Logs `error` when there is none: {0} in it is the league, {1} its stage, {2} the config.
const MicroLeagueWithStagesConfig::League* FindLeague(const MicroLeagueWithStagesConfig& config,
                                                      const MicroLeagueWithStage& position, std::string_view tag,
                                                      std::string_view error);

struct MicroLeaguePopupModel
{
    struct PopupState
    {
        std::vector<LeaderboardItemModel> Players; // with the player, highlighted, at his points of before
        int NewPlace = 0;
        int NewPoints = 0;
    };

    // `prevPoints` counts as the state's current points do
    static PopupState BuildPlayers(MicroLeagueState state, int prevPoints);
};

}
