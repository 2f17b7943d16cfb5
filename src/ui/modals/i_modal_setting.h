#pragma once

#include "engine/base/event_list.h"
#include "engine/describe/forward.h"
#include "engine/loop/task.h"

#include <memory>
#include <string_view>

namespace Lib::Engine::UI::ModalWindows
{

class IModalManager;

struct ModalBlueprintPath
{
    // among the preloaded files
    static constexpr std::string_view BasePath = "UI/Modals/";
};

// A window as its callers see it: what it is to show, and how it behaves.
//
// Settings are shared objects. One that is shown lives until its view is back in the pool, so it may be forgotten.
class IModalSetting : public std::enable_shared_from_this<IModalSetting>
{
public:
    virtual ~IModalSetting() = default;

    // Nothing is shown while a window of the same class is on screen or waiting.
    virtual void Show() = 0;

    // These act on whichever window of this class is on screen or waiting. The first keeps its least time on screen.
    virtual void Hide() = 0;
    virtual void HideWithoutDelay() = 0;

    // this very object
    virtual bool IsShownOrInQueue() const = 0;

    virtual EventList<>& OnHiding() = 0;

    // True when the window has been hidden, its view is in the pool and the back key is free; from the start of that
    // hiding on, it is the task of the next showing. False for a window that never reached the screen, also when it
    // is asked for afterwards.
    virtual Task<bool> HiddenTask() = 0;

    static void Describe(TypeBuilder<IModalSetting>& type);
};

class IModalSettingForManager
{
public:
    virtual ~IModalSettingForManager() = default;

    virtual bool IsMustBeShownOverTime() const = 0;
    virtual bool IsHighPriority() const = 0;

    // A notice leaves the input to what lies behind it, and goes when a window is to come.
    virtual bool IsNotice() const = 0;

    // in game time
    virtual double ShownAtTime() const = 0;

    // A show that fails leaves nothing behind; after a hide that fails the clean-up runs all the same.
    virtual void ShowInternal(IModalManager& manager) = 0;
    virtual void HideInternal() = 0;

    // It waits for its turn; it will have none.
    virtual void OnQueued() = 0;
    virtual void OnDropped() = 0;
};

// ShowModal<InformPopupModalView::ConnectingSetting>();
template <std::derived_from<IModalSetting> TSetting, class... Arguments>
std::shared_ptr<TSetting> ShowModal(Arguments&&... arguments)
{
    auto setting = std::make_shared<TSetting>(std::forward<Arguments>(arguments)...);
    setting->Show();
    return setting;
}

}
