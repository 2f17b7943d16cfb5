/*
 * A setting carries the data of one notice and knows how to play it. The manager sees just the
 * untyped base and awaits ShowInternal; the template behind it finds the blueprint, takes a view
 * from the pool, places it under the point that Position selects, runs the derived class's
 * ShowImpl and hands the view back. A derived class adds the blueprint's name and the showing
 * itself.
 */
#pragma once

#include "config/resources/resource_provider.h"
#include "engine_support/pooling/object_pool.h"
#include "ui/notifications/non_blocking_notification_manager.h"

namespace Lib::Engine::UI::NonBlockingNotifications
{

enum class NotificationPosition : std::int32_t
{
    Top = 0,
    Center = 1,
    Bottom = 2
};

struct NonBlockingNotificationBlueprintPath
{
    // among the preloaded files
    static constexpr std::string_view BasePath = "UI/NonBlockingNotifications";
};

class BaseNonBlockingNotificationSettingUntyped
{
public:
    const NotificationPosition Position;

    virtual ~BaseNonBlockingNotificationSettingUntyped() = default;

    // The manager keeps the setting until this has ended.
    virtual Task<> ShowInternal(NonBlockingNotificationManager&) { co_await NextFrame(); }

protected:
    explicit BaseNonBlockingNotificationSettingUntyped(NotificationPosition position) : Position(position) {}

    Transform& PointIn(const INonBlockingNotificationManager& manager) const
    {
        // The cases cover the whole enum and each one returns, so the throw below is met just by a
        // number outside it, such as 3 cast to the type.
        switch (Position)
        {
        case NotificationPosition::Top:
            return manager.TopTransform();
        case NotificationPosition::Center:
            return manager.CenterTransform();
        case NotificationPosition::Bottom:
            return manager.BottomTransform();
        }
        throw OutOfRangeError("A notification has an unknown position.", "Position");
    }
};

// A notice whose blueprint has a T at its root.
template <class T>
class BaseNonBlockingNotificationSetting : public BaseNonBlockingNotificationSettingUntyped
{
public:
    Task<> ShowInternal(NonBlockingNotificationManager& manager) final
    {
        const auto* blueprint = Resources::ResourceProvider::Instance().FindAtPath<T>(
            std::string(NonBlockingNotificationBlueprintPath::BasePath) + "/" + BlueprintName());
        const Ref<T> view = &Pooling::ObjectPool::Take(blueprint, &PointIn(manager).Node());
        // A pooled view may still sit where its last use left it, so it is put back on its
        // parent's origin.
        view->GetTransform().SetLocalPosition({0, 0, 0});

        // The task is awaited twice: first for its end, so that the view goes back to the pool
        // after a failure too, then for its outcome, so that an error reaches the manager and is
        // logged there.
        const auto playing = Play(*view);
        co_await playing.Ended();
        // The view can be destroyed while the notice plays; then there is nothing left to return.
        if (view)
            Pooling::ObjectPool::ReturnOrDestroy(view->Node());
        co_await playing;
    }

protected:
    using BaseNonBlockingNotificationSettingUntyped::BaseNonBlockingNotificationSettingUntyped;

    virtual std::string BlueprintName() const = 0;

    // ends when the notice is over
    virtual Task<> ShowImpl(T& view) = 0;

private:
    // also an error inside the call becomes the task's
    Task<> Play(T& view) { co_await ShowImpl(view); }
};

}
