#pragma once

#include "client/battle/facade/feed_messages.h"
#include "client/battle/hud/hud_names.h"
#include "core/bus/unsubscriber.h"
#include "engine/loop/fiber.h"

#include <deque>
#include <functional>

namespace Lib::Engine
{
class VerticalLayoutGroup;
}

namespace App::Client::Battle::Views
{

// The feed of kills, finds and announcements.
//
// - Entries come one at a time: the stack moves up and fades by one row, then the new one slides in below it.
// - After a quiet while, empty entries push the old ones out.
class HudNotificationPresenter final : public SceneBehaviour
{
public:
    struct NotificationSlotSettings
    {
        float Opacity = 1;

        static void Describe(TypeBuilder<NotificationSlotSettings>& type);
    };

    // Shows what waits, unless that is under way.
    void ShowNotification();

    static void Describe(TypeBuilder<HudNotificationPresenter>& type);

private:
    struct Notification
    {
        Ref<RectTransform> Rect;
        Ref<CanvasGroup> Group; // may be none
    };

    struct CreateViewRecipe
    {
        Ref<SceneNode> Blueprint;
        std::function<void(SceneNode& view)> InitDelegate = {};
    };

    void OnStarted() override;
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    void CreateDeathZoneNoticeView(const DeathZoneMovementMessage& message);
    void CreateKillView(const KillMessage& message);
    void CreateDiffViews(const DiffMessage& message);
    void CreateMonsterSpawnNoticeView(const MonsterSpawnedMessage& message);
    void CreateItemSpawnNoticeView(const ItemSpawnMessage& message);
    void EnqueueNotification(CreateViewRecipe recipe);

    Lib::Engine::Fiber AnimateShowNotification();
    Lib::Engine::Fiber AnimateSlideUp();
    Lib::Engine::Fiber AnimateSlideLeft();
    Lib::Engine::Fiber WaitForAutoFadeOut();
    Lib::Engine::Fiber AutoAnimateShowDummy();
    void ClearSlotForNotification();
    void CreateNotification(const CreateViewRecipe& recipe);
    void AddLastNotificationToContainer();

    int _delayTimeSecond = 4;
    std::vector<NotificationSlotSettings> _notificationSlots{8}; // the newest entry has the last
    float _containerShiftTime = 0.2f;
    float _notificationShiftTime = 0.4f;

    Ref<SceneNode> _dummyBlueprint;
    Ref<SceneNode> _diffBlueprint;
    Ref<SceneNode> _killBlueprint;
    Ref<SceneNode> _deathZoneMovementBlueprint;
    Ref<SceneNode> _monsterSpawnNotification;
    Ref<SceneNode> _itemSpawnNotification;

    // Both hang on the same corner, at the bottom left: the stack grows upward.
    Ref<RectTransform> _containerTransform;
    Ref<RectTransform> _spawnParent;
    Ref<Lib::Engine::VerticalLayoutGroup> _containerVerticalLayout;

    Vector2 _spawnParentInitPosition{0};
    std::deque<Notification> _notifications; // the oldest first
    std::deque<CreateViewRecipe> _pendingNotifications;
    Lib::Engine::FiberHandle _animationFiber;
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
