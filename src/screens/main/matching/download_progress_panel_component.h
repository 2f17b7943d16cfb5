#pragma once

#include "app/client/async_resource_state.h"
#include "screens/names.h"
#include "ui/views/initializable_ref.h"

namespace App::Client::Meta::Views
{

// Shows how far the battle's content has come. It stands above the panel that it hides: its last step follows that.
class DownloadProgressPanelComponent final : public SceneBehaviour
{
public:
    // When the panel has shown a finished download and has gone, or at once without a download.
    Lib::Engine::EventList<> OnDownloadComplete;

    static Lib::Engine::PendingLoad<> BattleLoadHandle();

    // from its creation until that event; also after a failure
    bool IsInProgress() const { return _wasInProgress; }

    // tells why no battle can start yet
    void ShowDownloadingPopup();

    static void Describe(TypeBuilder<DownloadProgressPanelComponent>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscribeOnDisable.UnsubscribeAll(); }

    void UpdateState(const std::shared_ptr<Shared::States::AsyncResourceState>& state);
    Fiber HideAfterDelay(double delay);
    void Complete();

    Ref<AnimatedShowing> _panelShowing;
    UI::BoolInitializableRef _isDoneRef;
    UI::FloatInitializableRef _percentCompletedRef; // 0 to 100

    Unsubscriber _unsubscribeOnDisable;
    FiberHandle _hideFiber;
    bool _wasInProgress = true;
    bool _wasSeenRunning = false;
};

}
