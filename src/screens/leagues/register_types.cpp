#include "screens/leagues/register_types.h"

#include "config/classes/player_class_set_config.h"
#include "engine/assets/content_checks.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "screens/inventory/classes/class_selection_presenter.h"
#include "screens/leagues/ladder/meta_league_mode_selector.h"
#include "screens/leagues/ladder/meta_league_presenter.h"
#include "screens/leagues/leaderboard/leaderboard_presenter.h"
#include "screens/leagues/micro/micro_league_panel.h"
#include "screens/leagues/micro/micro_league_popup.h"
#include "screens/leagues/micro/micro_league_result_presenters.h"
#include "screens/leagues/micro/micro_leagues_presenters.h"
#include "screens/leagues/panel/league_panel_presenter.h"
#include "screens/leagues/results/battle_pass_tasks_panel.h"
#include "screens/leagues/results/match_result_presenters.h"

namespace App::Client::Meta::Views
{

static void CheckLeagueIcons(Lib::Engine::ContentInspection& content)
{
    content.ForEach<States::LeagueState::LeagueConfig>([&](auto& ladder) {
        for (auto& league : ladder.Leagues)
            if (!league.Icon || !league.LeaguePanelIcon)
                content.Report(ladder, "Leagues", "an Icon and a LeaguePanelIcon for " + league.MetaUid, "none");
    });
}

// The cards are authored, so a new class needs one more on each of these.
static void CheckClassCards(Lib::Engine::ContentInspection& content)
{
    std::size_t classes = 0;
    content.ForEach<Mechanic::Meta::Configs::PlayerClassSetConfig>(
        [&](auto& set) { classes = std::max(classes, set.Classes.size()); });
    auto check = [&](auto& screen) {
        if (screen.CardCount() < classes)
            content.Report(screen, "_availableClassViews",
                           Lib::Engine::Format("{0} cards, one for each class", classes),
                           std::to_string(screen.CardCount()));
    };
    content.ForEach<MetaLeagueModeSelectorView>(check);
    content.ForEach<Leaderboard::ClassSelectionModalView>(check);
    content.ForEach<ClassSelectionPresenter>(check);
}

void RegisterLeagueScreenTypes(Lib::Engine::TypeTable& types)
{
    using namespace Leaderboard;
    using namespace MicroLeagues;

    types.Add<LeagueGiftView>();
    types.Add<ButtonScrollReward>();
    types.Add<ButtonScrollAnchor>();
    types.Add<MetaLeaguePresenter>();
    types.Add<MetaLeagueModeSelectorView>();

    types.Add<LeagueRewardProgressPanelPresenter>();
    types.Add<LeagueProgressView>();
    types.Add<LeaguePanelPresenter>();

    types.Add<PlayerResultInfoView>();
    types.Add<LootPointsInfoView>();
    types.Add<MatchResultProgressPresenter>();
    types.Add<BattlePassTasksPanelPresenter>();
    types.Add<BattlePassTaskSimpleView>();
    types.Add<MatchRewardInfoView>();
    types.Add<MatchRewardPresenter>();

    types.Add<LeaderboardItemView>();
    types.Add<LeaderboardQorvScrollAdapter>();
    types.Add<LeaderboardCurrentUserItemView>();
    types.Add<ClassSelectionModalView>();
    types.Add<LeaderboardModeSelectorView>();
    types.Add<LeaderboardPresenter>();

    types.Add<DetectItemBelowViewport>();
    types.Add<CrateRewardView>();
    types.Add<LeaderboardItemWrapperView>();
    types.Add<BlockView>();
    types.Add<StagedBlockView>();
    types.Add<LeaderboardListMicroLeaguesAdapter>();
    types.Add<LeaderboardListMicroLeaguesWithStagesAdapter>();
    types.Add<MicroLeagueStageItemView>();
    types.Add<MicroLeagueStagesView>();
    types.Add<MicroLeagueInfoView>();
    types.Add<AMicroLeaguesPresenter>();
    types.Add<MicroLeaguesPresenter>();
    types.Add<MicroLeaguesWithStagesPresenter>();
    types.Add<LeaderboardItemFromPopup>();
    types.Add<LeaderboardAnimator>();
    types.Add<MicroLeaguePopupPresenter>();
    types.Add<AMicroLeagueClaimPresenter>();
    types.Add<MicroLeagueRewardPresenter>();
    types.Add<NoRewardPresenter>();
    types.Add<MicroLeagueWithStagesRewardPresenter>();
    types.Add<MicroLeaguePanelView>();
    types.Add<MicroLeaguePanelPresenter>();

    Lib::Engine::ContentChecks::Add("league icons", &CheckLeagueIcons);
    Lib::Engine::ContentChecks::Add("class cards", &CheckClassCards);
}

}
