#include "client/battle/hud/result/a_match_end_view.h"

#include "app/client/client_app.h"
#include "app/meta/meta_tutorial_flag.h"
#include "app/settings_menu/settings_menu_modal_view.h"
#include "config/ab/feature_switcher.h"
#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Views
{

void MatchResultViewModel::ApplyState(const std::shared_ptr<State::BattleViewState>& state)
{
    if (state->BattleFinishData)
    {
        if (state->CurrentStage == State::BattleViewState::Stage::Tutorial)
            return GoToMeta(false);

        Lib::Engine::UI::ModalWindows::AModalSetting::Hide<Mechanic::Settings::View::SettingsMenuModalView::Setting>();
        Data = state->BattleFinishData;
        InvokeDataReady();
    }
    Stage.SetValue(state->CurrentStage);
}

void MatchResultViewModel::GoToMeta(bool startBattleOnLoad)
{
    if (auto* facade = Facade())
        facade->TransitionToMeta(startBattleOnLoad);
}

void MatchResultViewModel::ShowRewards()
{
    if (auto* facade = Facade())
        facade->BattleScope().ShowMatchRewards();
}

bool MatchResultViewModel::IsNextFightButtonAvailable()
{
    auto* facade = Facade();
    return facade && ClientApp::Instance().FeatureSwitcher().NextBattleButtonEnabled() && !facade->IsTeamMode() &&
           Meta::IS_TUTORIAL_FINISHED.Value();
}

void AMatchEndView::OnViewModelReady()
{
    _backButton.Init({this, &AMatchEndView::ClickBackButton});
    _playAgainButton.Init({this, &AMatchEndView::ClickPlayAgainButton});
    _nextFightButtonEnabled.Init(MatchResultViewModel::IsNextFightButtonAvailable());
    ViewModel().Stage.SubscribeAndFire({this, &AMatchEndView::UnlockButtons});
}

void AMatchEndView::ClickBackButton()
{
    _buttonsInteractable.Init(false);
    OnNextButtonClick();
}

void AMatchEndView::ClickPlayAgainButton()
{
    _buttonsInteractable.Init(false);
    MatchResultViewModel::GoToMeta(true);
}

void AMatchEndView::Describe(TypeBuilder<AMatchEndView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_backButton),
        FIELD(_playAgainButton),
        FIELD(_buttonsInteractable),
        FIELD(_nextFightButtonEnabled),
    });
}

}
