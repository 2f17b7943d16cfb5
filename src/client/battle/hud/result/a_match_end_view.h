#pragma once

#include "client/battle/hud/a_view.h"
#include "client/battle/hud/hud_names.h"
#include "core/bus/reactive_property.h"
#include "ui/views/initializable_ref.h"

namespace App::Client::Battle::Views
{

// The player's result. That of the tutorial is never shown: it leads straight to the menus.
class MatchResultViewModel final : public ASceneViewViewModel<State::BattleViewState>
{
public:
    std::shared_ptr<const Mechanic::Battle::Model::BattlePlayerFinishData> Data; // none until it has come
    Lib::Basis::ReactiveProperty<State::BattleViewState::Stage> Stage;

    static void GoToMeta(bool startBattleOnLoad);
    static void ShowRewards();
    static bool IsNextFightButtonAvailable();

    void ApplyState(const std::shared_ptr<State::BattleViewState>& state) override;
};

// The two ways out of a battle that is over. The first tap locks both.
class AMatchEndView : public AView<MatchResultViewModel>
{
public:
    static void Describe(TypeBuilder<AMatchEndView>& type);

protected:
    using Stage = State::BattleViewState::Stage;

    void OnViewModelReady() override;
    virtual void OnNextButtonClick() = 0;

private:
    void UnlockButtons(const Stage&) { _buttonsInteractable.Init(true); }
    void ClickBackButton();
    void ClickPlayAgainButton();

    Lib::Engine::UI::ActionInitializableRef _backButton;
    Lib::Engine::UI::ActionInitializableRef _playAgainButton;
    Lib::Engine::UI::BoolInitializableRef _buttonsInteractable;
    Lib::Engine::UI::BoolInitializableRef _nextFightButtonEnabled;
};

}
