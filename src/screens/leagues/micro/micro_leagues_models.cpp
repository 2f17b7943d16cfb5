#include "screens/leagues/micro/micro_leagues_models.h"

#include "app/client/client_app.h"
#include "config/meta/crate_config.h"
#include "core/logging/debug_logger.h"
#include "meta/states/player_profile_state.h"
#include "screens/meta_access.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::MicroLeagues
{

using Lib::Engine::Format;

std::string PlayerName()
{
    auto& profile = StateOf<States::PlayerProfileState>().Value()->Profile;
    return profile ? profile->Name : "";
}

Rows GetPlayersAsLeaderboardItems(const MicroLeagueState& state)
{
    auto players = state.AllPlayers(PlayerName());
    std::ranges::stable_sort(players, std::greater(), &MicroLeagueState::Player::PointsForOrdering);
    Rows rows;
    for (auto& player : players)
        rows.push_back({{player.Name, player.PointsFromStartOfMicroLeague(), static_cast<int>(rows.size()) + 1, false},
                        player.IsCurrentPlayer});
    return rows;
}

LeaderboardItemModelWrapper BuildCurrentPlayerModel(const MicroLeagueState& state)
{
    return {{state.Name, state.CurrentPoints - state.StartPoints, state.GetPlace(), false}};
}

static Rows Between(Rows rows, int firstPlace, int lastPlace)
{
    std::erase_if(rows, [&](auto& row) { return row.ItemModel.Place < firstPlace || row.ItemModel.Place > lastPlace; });
    return rows;
}

std::vector<MicroLeaguesModel::Block> MicroLeaguesModel::BuildLeaderboardBlocks(const MicroLeagueConfig& config,
                                                                                const MicroLeagueState& state,
                                                                                const ShowCrate& showCrateInfo)
{
    const auto rows = GetPlayersAsLeaderboardItems(state);
    std::vector<Block> blocks;
    for (auto& interval : config.Rewards)
    {
        auto onCrateClicked = [interval, showCrateInfo](const CrateConfig* crate) {
            ClientApp::Instance().ClientStatistics().ButtonClick(Format("{0}-{1}", interval.From, interval.To),
                                                                 "MicroLeagueRewardChest");
            showCrateInfo(crate);
        };
        if (auto players = Between(rows, interval.From, interval.To); !players.empty())
            blocks.push_back({interval, std::move(players), onCrateClicked});
    }
    return blocks;
}

// -- with stages

const MicroLeagueWithStagesConfig::League* FindLeague(const MicroLeagueWithStagesConfig& config,
                                                      const MicroLeagueWithStage& position, std::string_view tag,
                                                      std::string_view error)
{
    auto* league = config.GetLeague(position);
    if (!league)
        Lib::Engine::Logging::DebugLogger::LogError(tag, Format(error, position.League, position.Stage, config.Name()));
    return league;
}

MicroLeaguesWithStagesModel::MicroLeaguesWithStagesModel(const MicroLeagueWithStagesConfig& config,
                                                         const MicroLeagueState& state, ShowCrate showCrateInfo)
    : Config(config),
      League(FindLeague(config, state.CurrentMicroLeagueWithStage, "MicroLeaguesWithStagesModel",
                        "Tried to get league with name {0} from {2}")),
      CurrentPlayerMicroLeagueWithStage(state.CurrentMicroLeagueWithStage),
      ShowCrateInfo(std::move(showCrateInfo)),
      SelectedMicroLeagueWithStage(CurrentPlayerMicroLeagueWithStage)
{
    if (!League)
        return;
    auto rows = GetPlayersAsLeaderboardItems(state);
    for (auto& row : rows)
        row.Reward = RewardForPlace(*League, row.ItemModel.Place);

    using enum Block::Fate;
    const int rewarded = League->RewardedPlacesCount;
    const int penalized = config.IsLowestStage(CurrentPlayerMicroLeagueWithStage) ? 0 : League->PenalizedPlayerCount;
    const int lastToStay = League->PlayerCount - penalized;
    if (rewarded > 0)
        Leaderboard.push_back({Between(rows, 1, rewarded),
                               config.IsTopStage(CurrentPlayerMicroLeagueWithStage) ? "microseason.block.top.title"
                                                                                    : "microseason.block.next.title",
                               Up});
    Leaderboard.push_back({Between(rows, rewarded + 1, lastToStay), "microseason.block.same.title", Stay});
    if (penalized > 0)
        Leaderboard.push_back({Between(rows, lastToStay + 1, INT_MAX), "microseason.block.previous.title", Down});
}

CrateRewardData MicroLeaguesWithStagesModel::RewardForPlace(const MicroLeagueWithStagesConfig::League& league,
                                                            int place) const
{
    if (place > std::ssize(league.Rewards))
        return {};
    return {league.Rewards[static_cast<std::size_t>(place - 1)].Config(), ShowCrateInfo};
}

// -- the popup

MicroLeaguePopupModel::PopupState MicroLeaguePopupModel::BuildPlayers(MicroLeagueState state, int prevPoints)
{
    PopupState popup{{}, state.GetPlace(), state.CurrentPoints - state.StartPoints};
    state.CurrentPoints = prevPoints;
    for (auto& row : GetPlayersAsLeaderboardItems(state))
        popup.Players.emplace_back(row.ItemModel).IsHighlighted = row.IsCurrentPlayer;
    return popup;
}

}
