#include "screens/leagues/panel/league_panel_presenter.h"

#include "app/meta/meta_routes.h"
#include "config/game_config/game_config.h"
#include "config/meta/league_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void LeaguePanelPresenter::OnEnabled()
{
    auto& leagues = StateOf<States::LeagueState>();
    ShowLeague(leagues.Value()->GlobalState());
    WriteNumber(_leaguePointsText, _lastCurrentLeaguePointsStorage.Value());
    _animatedProgress->Init(_lastProgressStateStorage.Value(), false, false);

    Lib::Basis::SubscribeWith(leagues, [this](auto& state) { StateUpdated(state->GlobalState()); }, _unsubscriber);
    PublishMessage<Mechanic::League::Messages::RequestLeagueInfoMessage>();
}

void LeaguePanelPresenter::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    _counting.Kill();
}

void LeaguePanelPresenter::ShowLeague(const StateData& state)
{
    auto& league = Deref(state.CurrentLeague);
    _leagueIcon->SetSprite(_usePanelIcons ? league.LeaguePanelIcon : league.Icon);
    WriteText(_leagueNameText, league.GetName());
    SetRewardIcon(state);
}

void LeaguePanelPresenter::StateUpdated(const StateData& state)
{
    ShowLeague(state);
    AnimateLeaguePointsText(state.CurrentLeaguePoints);

    const MinMaxCurrent last = _lastProgressStateStorage.Value(),
                        next{state.MinPosition, state.MaxPosition, state.CurrentPosition};
    // a second equal answer lets the trophies land first
    if (next == last)
        return;
    _lastProgressStateStorage.SetValue(next);
    auto fillBar = [bar = _animatedProgress, next, wraps = LadderWraps(state.NextStageLeague)] {
        if (bar)
            bar->Animate(next, wraps, {});
    };
    if (const int units = UnitsToFly(last, next))
        _flyingItems->Animate(units, {}, {}, {}, fillBar);
    else
        fillBar();
}

void LeaguePanelPresenter::UpdateBy(int delta)
{
    _testCurrent += delta;
    _testMax = std::max(_testMax, _testCurrent);
}

void LeaguePanelPresenter::TestUpdate(int delta)
{
    UpdateBy(delta);
    StateUpdated(CurrentConfig().LeagueConfig->GetLeagueState(_testCurrent, _testMax));
}

void LeaguePanelPresenter::SetRewardIcon(const StateData& state)
{
    using enum Mechanic::Store::Model::StoreProductType;
    const auto chest = state.NextRewardType == Crate ? state.NextStageChestIcon() : nullptr;
    if (chest)
        _crateIcon->SetSprite(chest);
    ShowPart(_crateIcon, state.NextRewardType == Crate);
    ShowPart(_hardCurrencyIcon, state.NextRewardType == Hard);
    ShowPart(_softCurrencyIcon, state.NextRewardType == Soft);
}

void LeaguePanelPresenter::AnimateLeaguePointsText(int currentLeaguePoints)
{
    // a second equal answer lets the count run on
    const int last = _lastCurrentLeaguePointsStorage.Value();
    if (last == currentLeaguePoints)
        return;
    _lastCurrentLeaguePointsStorage.SetValue(currentLeaguePoints);
    _counting.Kill();
    _counting.SetTween(TweenTo([last] { return last; }, [this](int points) { WriteNumber(_leaguePointsText, points); },
                               currentLeaguePoints, 1)
                           .SetTarget(this));
}

// The league screen writes into its route, so each visit needs a new one.
void LeaguePanelPresenter::OpenLadder()
{
    const auto route = std::make_shared<Routes::MetaLeagueRoute>();
    route->PlayerClassMetaUid = "";
    MetaFacade::Current().Router.GoTo(route);
}

void LeaguePanelPresenter::Describe(TypeBuilder<LeaguePanelPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_flyingItems, .Required = true), FIELD(_leaguePointsText),
                                 FIELD(_crateIcon, .Required = true), FIELD(_hardCurrencyIcon),
                                 FIELD(_softCurrencyIcon), FIELD(_usePanelIcons), FIELD(_leagueIcon, .Required = true),
                                 FIELD(_leagueNameText), FIELD(_animatedProgress, .Required = true)});
    type.Operations({OPERATION(OpenLadder)});
}

}
