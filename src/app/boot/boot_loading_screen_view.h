#pragma once

#include "app/notifications/notification_queue.h"
#include "engine/scene/scene_behaviour.h"

#include <string>

namespace Lib::Engine
{
class Slider;
class TextLabel;
}

namespace App::Boot
{

class BootBehaviour;
class MainLoadingStage;

// Shows how the start gets on, or why it doesn't. A player who leaves during a download is reminded when it should be
// done.
class BootLoadingScreenView final : public Lib::Engine::SceneBehaviour
{
public:
    static constexpr double DOWNLOAD_DELAY_MULT = 1.5;

    Lib::Engine::Ref<Lib::Engine::Slider> Slider;
    Lib::Engine::Ref<Lib::Engine::TextLabel> HeaderText;
    Lib::Engine::Ref<BootBehaviour> Boot;
    Lib::Engine::Ref<Lib::Engine::SceneNode> MessagePopupGo;
    Lib::Engine::Ref<Lib::Engine::TextLabel> MessagePopupText;
    std::string DownloadNotificationTextKey;
    float MaxDownloadNotificationDelay = 600; // seconds

    static void Describe(Lib::Engine::TypeBuilder<BootLoadingScreenView>& type);

private:
    enum class MessageState
    {
        Hidden,
        LoadError,
        NetworkUnavailable
    };

    void OnStarted() override;
    void OnUpdate() override;
    void OnPaused(bool isPaused) override;
    void OnDestroyed() override;

    void ShowProgress();
    MessageState DueMessage() const;
    void ShowMessage(MessageState state);
    std::string ErrorText() const;
    const MainLoadingStage* FindMainStage() const;
    void EnqueueDownloadNotification();

    std::unique_ptr<Notifications::IMobileNotificationQueue> _notifications; // from the first pause on
    MessageState _messageState = MessageState::Hidden;
    bool _isHeaderTranslated = false;
};

}
