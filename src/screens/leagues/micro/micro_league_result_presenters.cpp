#include "screens/leagues/micro/micro_league_result_presenters.h"

#include "app/client/client_app.h"
#include "app/meta/meta_receive_reward_route.h"
#include "app/meta/meta_routes.h"
#include "config/game_config/game_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "meta/leagues/micro_league_service.h"
#include "net/meta/protocol/micro_league_api.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::MicroLeagues
{

using namespace Lib::Engine;
using namespace Routes;
using Statistics::Client::ScreenNames;

static void ReportScreen(std::string_view screenId) { ClientApp::Instance().ClientStatistics().ScreenOpen(screenId); }

static void GoToMain() { MetaFacade::Current().Router.GoToDefault({}); }

static bool IsClaiming(const States::OrdersState& orders)
{
    return orders.Has<Calls::MicroLeagueRewardRequest>() || orders.Has<Calls::MicroLeagueWithStagesRewardRequest>();
}

// A claim ends the window: the loot is shown over the main screen, and so is the reason of a refusal. While it fades
// out the loot may be on already.
void AMicroLeagueClaimPresenter::OnEnabled()
{
    auto leave = [] {
        if (!ViewUtils::IsCurrentRoute<MetaReceiveRewardRoute>())
            GoToMain();
    };
    HearOrderEnd(&IsClaiming, leave, Subscriptions);

    auto showWait = [this](auto& orders) {
        const bool isClaiming = IsClaiming(*orders);
        _claimButton->SetInteractable(!isClaiming);
        ShowPart(_claimText, !isClaiming);
        ShowPart(_claimSpinner, isClaiming);
    };
    FollowState<States::OrdersState>(showWait, Subscriptions);
}

void AMicroLeagueClaimPresenter::Reward(const std::string& crateMetaUid)
{
    // a second tap finds the window on its way out
    if (!IsClaiming(OrdersUnderWay()) && !ViewUtils::IsCurrentRoute<MetaMainRoute>())
        MetaFacade::Current().MicroLeagueService().Reward(crateMetaUid);
}

void MicroLeagueRewardPresenter::Init(const std::shared_ptr<MetaMicroLeaguesRewardRoute>& route)
{
    auto& crate = Deref(route->Reward);
    _itemView->Init(route->Player);
    _place.Init(route->Player.Place);
    _chestIcon.Init(crate.LeagueChestIcon);
    _rewardButton.Init([this, id = crate.MetaUid] { Reward(id); });
    ReportScreen(ScreenNames::Meta::MICRO_LEAGUES_REWARD);
}

void NoRewardPresenter::Init(const std::shared_ptr<MetaMicroLeaguesNoRewardRoute>& route)
{
    _itemView->Init(route->Player);
    ReportScreen(ScreenNames::Meta::MICRO_LEAGUES_NO_REWARD);
}

// -- with stages

void MicroLeagueWithStagesRewardPresenter::Init(const std::shared_ptr<MetaMicroLeaguesWithStagesRewardUpRoute>& route)
{
    InitBase(*route, ScreenNames::Meta::MICRO_LEAGUES_WITH_STAGES_REWARD_UP, "microseason.results.placed.title",
             route->CurrentLeague == route->NewLeague ? "microseason.results.top_league.title"
                                                      : "microseason.results.next_league.title",
             route->Reward);
}

void MicroLeagueWithStagesRewardPresenter::Init(
    const std::shared_ptr<MetaMicroLeaguesWithStagesRewardStaysRoute>& route)
{
    InitBase(*route, ScreenNames::Meta::MICRO_LEAGUES_WITH_STAGES_REWARD_STAYS, "microseason.results.placed.title",
             "microseason.results.same_league.title", nullptr);
}

void MicroLeagueWithStagesRewardPresenter::Init(const std::shared_ptr<MetaMicroLeaguesWithStagesRewardDownRoute>& route)
{
    InitBase(*route, ScreenNames::Meta::MICRO_LEAGUES_WITH_STAGES_REWARD_DOWN, "microseason.results.lost.text",
             "microseason.results.previous_league.title", nullptr);
}

void MicroLeagueWithStagesRewardPresenter::InitBase(const AMetaMicroLeaguesWithStagesRewardRoute& route,
                                                    std::string_view screenId, const char* title, const char* subTitle,
                                                    const CrateConfig* reward)
{
    if (auto* league = FindLeague(*CurrentConfig().MicroLeagueWithStagesConfig, route.NewLeague,
                                  "MicroLeagueWithStagesRewardPresenter",
                                  "Tried to get league with name {0} from {2}, but couldn't find it."))
    {
        auto writeSubTitle = [label = _subTitle, subTitle, league, position = route.NewLeague] {
            WriteText(label, Wrapped(subTitle), {{"[LEAGUE_NAME]", league->GetLocalizedStageName(position)}});
        };
        writeSubTitle();
        AddTo(Lib::Localization::LocalizationManager::Instance().CurrentLanguageChanged.Add(writeSubTitle),
              Subscriptions);
        _leagueIcon.Init(league->Icon);
    }
    ReportScreen(screenId);
    _itemView->Init(route.Player);
    _stageNumber.Init(route.NewLeague.Stage);
    WriteKey(_title, title);

    _isThereReward.Init(_hasPrize = reward != nullptr);
    if (reward)
        _chestIcon.Init(reward->LeagueChestIcon);
    _button.Init([this] { _hasPrize ? Reward("") : Close(); });
    WriteKey(_buttonText, reward ? "term.claim" : "message.popup.confirm");
}

void MicroLeagueWithStagesRewardPresenter::Close()
{
    if (!_hasPrize)
        Reward("");
    GoToMain();
}

void AMicroLeagueClaimPresenter::Describe(TypeBuilder<AMicroLeagueClaimPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_itemView, .Required = true), FIELD(_chestIcon),
                                 FIELD(_claimButton, .Required = true), FIELD(_claimText), FIELD(_claimSpinner)});
}

void MicroLeagueRewardPresenter::Describe(TypeBuilder<MicroLeagueRewardPresenter>& type)
{
    type.Define<AMicroLeagueClaimPresenter>({FIELD(_place), FIELD(_rewardButton)});
}

void NoRewardPresenter::Describe(TypeBuilder<NoRewardPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_itemView, .Required = true)});
}

void MicroLeagueWithStagesRewardPresenter::Describe(TypeBuilder<MicroLeagueWithStagesRewardPresenter>& type)
{
    type.Define<AMicroLeagueClaimPresenter>({FIELD(_title), FIELD(_subTitle), FIELD(_buttonText), FIELD(_leagueIcon),
                                             FIELD(_stageNumber), FIELD(_button), FIELD(_isThereReward)});
    type.Operations({OPERATION(Close)});
}

}
