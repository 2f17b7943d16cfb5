#include "screens/leagues/micro/micro_leagues_presenters.h"

#include "app/client/client_app.h"
#include "config/game_config/game_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::MicroLeagues
{

using namespace Lib::Engine;
using Statistics::Client::ScreenNames;

void AMicroLeaguesPresenter::Init(const std::shared_ptr<Routes::MetaMicroLeaguesRoute>&)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::MICRO_LEAGUES);
}

void AMicroLeaguesPresenter::OnEnabled()
{
    auto& states = StateOf<MicroLeagueState>();
    Subscriptions.Add(Lib::Basis::ToObservable(states).Subscribe([this](auto& state) {
        _end = state->EndTimeUtc;
        _timeLeft.Init(_end);
        ShowState(*state);
    }));
    Subscriptions.Add(_currentPlayerItemVisibilityProvider->IsBelow().Subscribe(
        [this](bool isOutOfView) { _currentPlayerItemVisibility.Init(isOutOfView); }));
}

// by the calendar: a timer stands still while the device sleeps
void AMicroLeaguesPresenter::OnUpdate()
{
    if (_end <= DateTime::UtcNow())
        Close();
}

void AMicroLeaguesPresenter::Close()
{
    if (ViewUtils::IsCurrentRoute<Routes::MetaMicroLeaguesRoute>())
        MetaFacade::Current().Router.GoToDefault({});
}

void AMicroLeaguesPresenter::ShowCrateInfo(const CrateConfig* crateConfig)
{
    if (const auto popup =
            _crateContents ? _crateContents->FindComponent<UI::IInitializable<const CrateConfig*>>() : nullptr)
        popup->Init(crateConfig);
}

void MicroLeaguesPresenter::ShowState(const MicroLeagueState& state)
{
    _currentPlayer->Init(BuildCurrentPlayerModel(state));
    _leaderBoard->Init(
        MicroLeaguesModel::BuildLeaderboardBlocks(*CurrentConfig().MicroLeagueConfig, state, CrateContents()));
}

void MicroLeaguesWithStagesPresenter::OnEnabled()
{
    _model = std::make_shared<MicroLeaguesWithStagesModel>(*CurrentConfig().MicroLeagueWithStagesConfig,
                                                           *StateOf<MicroLeagueState>().Value(), CrateContents());
    AMicroLeaguesPresenter::OnEnabled();
    _leaderBoard->Init(_model->Leaderboard);
    _stages->Init(_model);
    _info->Init(_model);
}

void MicroLeaguesWithStagesPresenter::ShowState(const MicroLeagueState& state)
{
    if (!_model->League)
        return;
    auto row = BuildCurrentPlayerModel(state);
    row.Reward = _model->RewardForPlace(*_model->League, row.ItemModel.Place);
    _currentPlayer->Init(row);
}

void AMicroLeaguesPresenter::Describe(TypeBuilder<AMicroLeaguesPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_timeLeft), FIELD(_currentPlayer, .Required = true),
                                 FIELD(_currentPlayerItemVisibilityProvider, .Required = true),
                                 FIELD(_currentPlayerItemVisibility), FIELD(_crateContents)});
}

void MicroLeaguesPresenter::Describe(TypeBuilder<MicroLeaguesPresenter>& type)
{
    type.Define<AMicroLeaguesPresenter>({FIELD(_leaderBoard, .Required = true)});
}

void MicroLeaguesWithStagesPresenter::Describe(TypeBuilder<MicroLeaguesWithStagesPresenter>& type)
{
    type.Define<AMicroLeaguesPresenter>(
        {FIELD(_stages, .Required = true), FIELD(_info, .Required = true), FIELD(_leaderBoard, .Required = true)});
}

}
