#pragma once

#include "engine/base/error.h"
#include "screens/names.h"
#include "screens/social/guide/tutorial_focus.h"
#include "screens/social/guide/tutorial_scripts.h"
#include "ui/modals/modal_manager.h"
#include "ui/navigation/i_go_back_event_target.h"

namespace App
{
struct AppClosedStatusMessage;
}

namespace App::Client::Battle::Views
{
class TutorialText;
}

namespace App::Client::Meta::States
{
struct MatchingInfoState;
}

namespace App::Client::Meta::Views
{

class AWaitForTutorialTarget;

// Leads a newcomer through the menus, one script in each stay.
//
// - It stands on a node that no route switches off, and begins on the main screen when the account is known.
// - The account keeps how far he is. The guide ends for good when the player closes the game during a stay in which a
//   script began. A script that was cut off without a word, as by a phone, begins anew and skips what is done.
// - While it blocks the screen, only the lifted target takes taps, and the back key reaches allowed windows only.
// - It never blocks for longer than LONGEST_WAIT without a target, nor for long with one that can't be pressed.
class MetaTutorial final : public SceneBehaviour, public UI::Navigation::IGoBackEventTarget
{
public:
    // seconds
    static constexpr double LONGEST_WAIT = 20;
    static constexpr double LONGEST_DEAD_BUTTON = 4; // a ladder fills up to its gift

    static const UI::ModalWindows::PopupTypes& AllowedPopupTypes();

    struct TargetMissingError : Lib::Engine::InvalidOperationError
    {
        explicit TargetMissingError(const std::string& targetName);
    };

    // The bubble stands elsewhere for as long as this lives.
    class PanelShift
    {
    public:
        PanelShift(MetaTutorial& tutorial, int offsetX, int offsetY);
        ~PanelShift() { _tutorial.ShiftPanelOffset(-_offsetX, -_offsetY); }
        PanelShift(const PanelShift&) = delete;
        PanelShift& operator=(const PanelShift&) = delete;

    private:
        MetaTutorial& _tutorial;
        int _offsetX, _offsetY;
    };

    // -- for the scripts

    void SetFocusAndText(std::string_view objName, std::string_view tutorialTextKey, bool isDarkened,
                         bool isPointerEnabled);
    void ClearFocus() { _focus->SetTarget(std::nullopt); }
    void HideText();
    void HideAll();
    void SetFinishButtonState(bool isShown);

    // The queue's panel stays lifted until the battle comes or he leaves the queue.
    void ShowWaitingText();

    Fiber FocusAndWaitClick(std::string targetName, std::string tutorialTextKey, bool isDarkened,
                            bool isPointerEnabled);

    // Both end with a TargetMissingError when it has not come in time.
    Fiber AwaitActivation(std::string targetName);
    Fiber AwaitReady(std::string targetName);

    void SetScriptState(std::optional<TutorialScript> script, Mechanic::Profile::Model::TutorialScriptState state);

    // ends all scripts, as when the player closes the game
    void Cancel();

    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<MetaTutorial>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    Fiber RunReadyScript();
    ABaseScript* GetReadyScript();
    Fiber RunScript(ABaseScript& script);
    Fiber KeepWaitingText();
    Fiber KeepLastText();
    Fiber Await(AWaitForTutorialTarget& wait);
    Fiber AwaitWhileAlive(AWaitForTutorialTarget& click);
    Fiber LetGoUntilAlive(AWaitForTutorialTarget& click);

    // No other window covers what the guide says, as long as somebody holds the result.
    std::shared_ptr<void> RestrictPopups();

    void ShiftPanelOffset(int offsetX, int offsetY);
    void OnMatchingState(const std::shared_ptr<States::MatchingInfoState>& state);
    void OnAppClosed(const AppClosedStatusMessage& message);
    void OnFinishButton();
    void InterruptTutorialScripts();

    Ref<Client::Battle::Views::TutorialText> _text;
    Ref<Button> _finishButton;

    Ref<TutorialFocus> _focus;
    std::vector<std::unique_ptr<ABaseScript>> _scripts;
    std::optional<TutorialScript> _runningScript; // the one that began last in this stay
    FiberHandle _scriptRoutine;
    FiberHandle _waitingRoutine;
    std::weak_ptr<void> _popupRestriction;
    std::shared_ptr<Lib::Engine::Disposable> _goBackRegistration;
    Unsubscriber _unsubscriber;
};

}
