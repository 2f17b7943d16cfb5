#pragma once

#include "engine/scene/scene_behaviour.h"
#include "ui/i_scene_load_progress.h"

#include <memory>
#include <string>

namespace Lib::Engine
{

class Canvas;
class CanvasGroup;
class Slider;
class TextLabel;

}

namespace Lib::Engine::UI::AnimatedElements
{

class AnimatedShowing;

}

namespace Lib::Engine::UI::ModalWindows
{

// Covers a change of scenes: it fades in, lets the new ones become active behind it, and fades out when they are
// loaded, the host has something to show and the version is accepted. It is no window, and waits for none.
class LoadingScreenView final : public SceneBehaviour
{
public:
    static constexpr const char* BLUEPRINT_NAME = "LoadingScreenView";

    enum class OldVersionStates : std::int32_t
    {
        Wait = 0,
        OldVersion = 1,
        Success = 2
    };

    // in place of the one that is shown
    static void Show(std::shared_ptr<Lib::Scene::ISceneLoadProgress> loadProgress);
    static bool IsShown();

    // The boot screen, which looks the same, has come so far and goes: the next one takes its place without a fade.
    static void GoOnFrom(float progress) { _before = {1, progress}; }

    // It holds for later loading screens too. While none is shown it is ignored.
    static void SetOldVersionState(OldVersionStates state);

    // Windows lie below it, so it has a notice of its own, which goes with it. Both do nothing while none is shown.
    static void ShowNotice(const std::string& text);

    // With a button. Not over another notice or an old version, and not when the screen is about to go.
    static void OfferRetry(const std::string& text, Delegate<void()> retry);

    void OnOldVersionButtonClick();
    void OnRetryButtonClick();

    static void Describe(TypeBuilder<LoadingScreenView>& type);

private:
    struct Look
    {
        float Alpha;
        float Progress;
    };

    void OnUpdate() override;
    void Begin(std::shared_ptr<Lib::Scene::ISceneLoadProgress> loadProgress);
    float ChangeAlpha(float direction);
    void SetNotice(const std::string& text, Delegate<void()> retry);
    void Hide();

    Ref<Canvas> _canvas;
    Ref<CanvasGroup> _canvasAlpha;
    Ref<Slider> _progressBar;
    Ref<AnimatedElements::AnimatedShowing> _oldVersionPopup;
    Ref<SceneNode> _updateButton; // hidden in a build without a page in a store
    Ref<AnimatedElements::AnimatedShowing> _notice;
    Ref<TextLabel> _noticeText;
    Ref<SceneNode> _retryButton;

    // With virtual loading it stays for at least so many seconds, counted over all showings.
    bool _enableVirtualLoading = false;
    float _virtualLoadingTimer = 5;
    float _fadingAnimationSpeed = 2; // alpha per second

    Delegate<void()> _retry;
    float _vltTimer = 0;
    float _progressBefore = 0; // from there to the end its own load fills the bar
    std::shared_ptr<Lib::Scene::ISceneLoadProgress> _loadProgress;

    static inline Ref<LoadingScreenView> _currentView;
    static inline Look _before{}; // of the screen whose place the next one takes
    static inline OldVersionStates _oldVersionState = OldVersionStates::Wait;
};

}
