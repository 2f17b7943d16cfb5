#pragma once

#include "config/meta/notification_group.h"
#include "engine/base/date_time.h"

#include <optional>
#include <string>

namespace App::Notifications
{

// A reminder that waits in the queue.
struct ANotificationData
{
    NotificationGroupEnum Group = NotificationGroupEnum::FirstRun;
    std::string Title;
    std::string Text;
    Lib::Engine::DateTime Time; // local
};

template <class TId>
struct ANotificationDataWithId : ANotificationData
{
    using IdType = TId;

    std::optional<TId> Id; // the device's, from the last time that it was handed over
};

struct AndroidNotificationData final : ANotificationDataWithId<std::int32_t>
{
    static void Describe(Lib::Engine::TypeBuilder<AndroidNotificationData>& type);
};

struct DummyNotificationData final : ANotificationDataWithId<bool>
{
    static void Describe(Lib::Engine::TypeBuilder<DummyNotificationData>& type);
};

struct IOSId
{
    std::string Value;

    IOSId(std::string value = {}) : Value(std::move(value)) {}
    operator const std::string&() const { return Value; }

    bool operator==(const IOSId&) const = default;
};

// There is no scheduler for these.
struct IOSNotificationData final : ANotificationDataWithId<IOSId>
{};

}
