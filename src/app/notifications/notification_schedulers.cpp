/*
 * Connects the queue to the device's local notifications, and keeps one center for the whole
 * process. AndroidNotificationScheduler passes posts and cancels on to the device and raises its
 * arrivals as its own event. Its channel is registered on first need, before a post or a question
 * about permission. Without local notifications the provider makes a dummy center, which permits
 * nothing.
 */
#include "app/notifications/notification_schedulers.h"

#include "config/game_config/game_config.h"
#include "config/resources/resource_provider.h"
#include "core/basis/string_enum.h"
#include "engine/device/local_notifications.h"
#include "engine_support/device/device_helpers.h"
#include "meta/names.h"

namespace App::Notifications
{

using namespace Lib::Engine;

// The parameter has been moved from by the time of the subscription, which therefore goes through
// the member.
AndroidNotificationScheduler::AndroidNotificationScheduler(std::shared_ptr<ILocalNotifications> device,
                                                           ChannelSettings settings)
    : _device(std::move(device)),
      _defaultChannelSettings(std::move(settings)),
      _listening(_device->Received.Add({this, &AndroidNotificationScheduler::OnReceived}))
{}

void AndroidNotificationScheduler::VerifyChannel()
{
    if (_channelRegistered)
        return;

    using enum NotificationChannel::Importance;
    _device->RegisterChannel({
        .Id = CHANNEL_ID,
        .Name = _defaultChannelSettings.Name,
        .Description = _defaultChannelSettings.Description,
        .Level = _defaultChannelSettings.HighImportance ? High : Default,
        .CanBypassDnd = _defaultChannelSettings.CanBypassDnd,
    });
    // Set after the call, so a registration that throws is tried again next time.
    _channelRegistered = true;
}

bool AndroidNotificationScheduler::NotificationPermitted()
{
    // The channel has to be registered before the device is asked whether it is enabled.
    VerifyChannel();
    // older systems have no channels, and don't tell what is permitted
    return AndroidHelpers::IsCurrentAndroidVersionOreoAndAbove() && _device->AreEnabled() &&
           _device->IsChannelEnabled(CHANNEL_ID);
}

std::int32_t AndroidNotificationScheduler::ScheduleNotification(const AndroidNotificationData& data)
{
    VerifyChannel();
    // The queue keeps the returned Id in its entry, as the only handle for cancelling this post.
    return _device->Post(
        {data.Title, data.Text, data.Time, SMALL_ICON_ID, Lib::Basis::ToValueString(data.Group), CHANNEL_ID});
}

void AndroidNotificationScheduler::CancelNotification(const AndroidNotificationData& data)
{
    // An entry without an Id was never posted, and one of unknown status has nothing to cancel.
    if (data.Id && _device->StatusOf(*data.Id) != LocalNotificationStatus::Unknown)
        _device->Cancel(*data.Id);
}

void AndroidNotificationScheduler::CancelAllNotifications() { _device->CancelAll(); }

std::optional<std::int32_t> AndroidNotificationScheduler::GetRespondedNotificationId()
{
    return _device->OpenedFrom().value_or(0);
}

static std::shared_ptr<IMobileNotificationCenter> center;

static std::shared_ptr<IMobileNotificationCenter> CreateCenter()
{
    const auto& device = ILocalNotifications::Current();
    if (!device)
        return std::make_shared<DummyMobileNotificationCenter>();

    AndroidNotificationScheduler::ChannelSettings settings;
    // The config is read only once loading has finished. Settings taken before that stay with the
    // center until StaticInit.
    if (Resources::ResourceProvider::Instance().IsLoadingFinished())
        settings = Mechanic::Meta::CurrentConfig().Notifications->AndroidDefaultChannelSettings;
    return std::make_shared<AndroidNotificationScheduler>(device, std::move(settings));
}

// The reference is to the variable itself, which StaticInit empties; whoever needs the center for
// longer must copy the pointer, as the queue does.
const std::shared_ptr<IMobileNotificationCenter>& MobileNotificationCenterProvider::Instance()
{
    if (!center)
        center = CreateCenter();
    return center;
}

void MobileNotificationCenterProvider::StaticInit() { center = nullptr; }

}
