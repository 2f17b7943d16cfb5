#pragma once

#include "engine/loop/task.h"
#include "engine/scene/scene_behaviour.h"

#include <deque>
#include <memory>

namespace Lib::Engine::UI::NonBlockingNotifications
{

class BaseNonBlockingNotificationSettingUntyped;

class INonBlockingNotificationManager
{
public:
    virtual void AddForShowing(std::shared_ptr<BaseNonBlockingNotificationSettingUntyped> setting) = 0;

    // the parents of the views
    virtual Transform& TopTransform() const = 0;
    virtual Transform& BottomTransform() const = 0;
    virtual Transform& CenterTransform() const = 0;

protected:
    ~INonBlockingNotificationManager() = default;
};

// Plays notices one after the other, each to its end. None begins while a window is on screen or waiting. One that
// fails is logged, and the next comes.
class NonBlockingNotificationManager final : public SceneBehaviour, public INonBlockingNotificationManager
{
public:
    // none while no scene has one
    static INonBlockingNotificationManager* Instance() { return _instance.Get(); }

    void AddForShowing(std::shared_ptr<BaseNonBlockingNotificationSettingUntyped> setting) override;

    Transform& TopTransform() const override { return *_topPoint; }
    Transform& BottomTransform() const override { return *_bottomPoint; }
    Transform& CenterTransform() const override { return GetTransform(); }

    static void Describe(TypeBuilder<NonBlockingNotificationManager>& type);

private:
    using Setting = std::shared_ptr<BaseNonBlockingNotificationSettingUntyped>;

    enum class State
    {
        Showing,
        WaitingForShow
    };

    void OnCreated() override { _instance = this; }
    void OnUpdate() override;
    static Task<> Play(Ref<NonBlockingNotificationManager> self, Setting setting);

    Ref<Transform> _topPoint;
    Ref<Transform> _bottomPoint;

    std::deque<Setting> _notificationSettingQueue;
    State _state = State::WaitingForShow;

    static inline Ref<NonBlockingNotificationManager> _instance;
};

}
