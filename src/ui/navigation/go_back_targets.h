#pragma once

#include "engine/assets/authored_event.h"
#include "engine/base/disposable.h"
#include "engine/loop/task.h"
#include "engine/scene/scene_behaviour.h"
#include "ui/navigation/i_go_back_event_target.h"

namespace Lib::Engine::UI::ModalWindows
{

class IModalSetting;

}

namespace Lib::Engine::UI::Navigation
{

// Hears of the back key while it is on.
class AGoBackEventTarget : public SceneBehaviour, public IGoBackEventTarget
{
public:
    static void Describe(TypeBuilder<AGoBackEventTarget>& type);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    // Its screen fades out, and has had its press.
    bool IsLeaving() const;

private:
    UILayerEnum _uiLayer = UILayerEnum::Scene;
    std::shared_ptr<Disposable> _registerDisposable;
};

// Makes the calls that its file names.
class GoBackEngineEvent final : public AGoBackEventTarget
{
public:
    void GoBack(GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<GoBackEngineEvent>& type);

private:
    AuthoredEvent _onGoBack;
    bool _stopPropagation = true;
};

// Asks whether to quit the game.
class QuitOnGoBack final : public AGoBackEventTarget
{
public:
    void GoBack(GoBackEventData& eventData) override;

    static void DoQuit();

    static void Describe(TypeBuilder<QuitOnGoBack>& type);

private:
    static Task<> ForgetWhenHidden(Ref<QuitOnGoBack> self, Task<bool> hidden);

    std::shared_ptr<ModalWindows::IModalSetting> _setting; // the open question
};

}
