/*
 * Holds notices in a queue and plays them from the front. OnUpdate starts one when none is playing
 * and no modal is shown or queued; Play awaits it and then sets the state back, which lets a later
 * update start the next.
 */
#include "ui/notifications/non_blocking_notification_manager.h"

#include "engine/base/checked.h"
#include "engine/loop/guard.h"
#include "ui/modals/modal_manager.h"
#include "ui/notifications/base_non_blocking_notification_setting.h"

namespace Lib::Engine::UI::NonBlockingNotifications
{

void NonBlockingNotificationManager::AddForShowing(Setting setting)
{
    _notificationSettingQueue.push_back(std::move(setting));
}

void NonBlockingNotificationManager::OnUpdate()
{
    if (_state != State::WaitingForShow || _notificationSettingQueue.empty())
        return;
    if (ModalWindows::ModalManager::Instance().HasAnySettingShownOrInQueue())
        return;

    auto setting = std::move(_notificationSettingQueue.front());
    _notificationSettingQueue.pop_front();
    // Set before Play is called: a showing that ends at once puts the state back itself, and
    // setting it afterwards would block the queue for good.
    _state = State::Showing;
    Play(this, std::move(setting)).Forget();
}

// Static and with a Ref, as the manager may be destroyed during the wait. The setting is taken by
// value, so the coroutine's frame keeps it alive until the notice is over.
Task<> NonBlockingNotificationManager::Play(Ref<NonBlockingNotificationManager> self, Setting setting)
{
    try
    {
        co_await Deref(setting).ShowInternal(*self);
    }
    catch (...)
    {
        // The error stops here, since letting it out would skip the reset of the state and no
        // later notice would start.
        LogEscapedError(std::current_exception(), self.Get());
    }
    if (self)
        self->_state = State::WaitingForShow;
}

void NonBlockingNotificationManager::Describe(TypeBuilder<NonBlockingNotificationManager>& type)
{
    type.Define<SceneBehaviour>({FIELD(_topPoint, .Required = true), FIELD(_bottomPoint, .Required = true)});
}

}
