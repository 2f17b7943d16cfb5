/*
 * Turns battle messages into feed entries and plays them one after the other. Each handler queues
 * a recipe, a blueprint with an optional function that fills the view, and a single fiber works
 * through the queue. For each recipe it creates the view under the spawn parent, raises the stack,
 * slides the view in and then hands it to the container. When the queue stays empty for the delay,
 * blank entries are pushed through the same steps, without the slide from the side, until the old
 * ones are gone.
 */
#include "client/battle/hud/feed/hud_notification_presenter.h"

#include "client/battle/hud/feed/feed_views.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/layout/line_layout_group.h"
#include "engine_support/pooling/object_pool.h"

#include <algorithm>

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using Pooling::ObjectPool;

// Calls lerp once a frame with the share of the time that has passed. With a target of 0.2 and
// frames of 0.15 it passes 0.75, then 1, as 0.30 / 0.2 is capped. The parameters are taken by
// value because the fiber outlives the call that made it.
static Fiber AnimateLerp(float targetTime, std::function<void(float)> lerp)
{
    for (float timer = 0; timer < targetTime;)
    {
        timer += static_cast<float>(Clock::Delta());
        lerp(std::min(timer / targetTime, 1.0f));
        co_await NextFrame();
    }
    // Guarantees the end state even for a target time of 0, where the loop never runs and nothing
    // is divided by zero.
    lerp(1);
}

void HudNotificationPresenter::OnStarted()
{
    using Lib::Basis::SubscribeWith;
    using Self = HudNotificationPresenter;

    // Has to be read before the first slide moves the parent, as every entry is sent back to this
    // position afterwards.
    _spawnParentInitPosition = _spawnParent->AnchoredPosition();

    auto& bus = Lib::Basis::MessagePubSub::Instance();
    SubscribeWith<DeathZoneMovementMessage>(bus, {this, &Self::CreateDeathZoneNoticeView}, _unsubscriber);
    SubscribeWith<KillMessage>(bus, {this, &Self::CreateKillView}, _unsubscriber);
    SubscribeWith<DiffMessage>(bus, {this, &Self::CreateDiffViews}, _unsubscriber);
    SubscribeWith<MonsterSpawnedMessage>(bus, {this, &Self::CreateMonsterSpawnNoticeView}, _unsubscriber);
    SubscribeWith<ItemSpawnMessage>(bus, {this, &Self::CreateItemSpawnNoticeView}, _unsubscriber);
}

void HudNotificationPresenter::CreateDeathZoneNoticeView(const DeathZoneMovementMessage&)
{
    EnqueueNotification({_deathZoneMovementBlueprint});
}

void HudNotificationPresenter::CreateKillView(const KillMessage& message)
{
    // The message is captured by copy: the recipe may wait in the queue long after the handler's
    // reference has ended.
    EnqueueNotification({_killBlueprint, [=](SceneNode& view) { view.FindComponent<KillView>()->Init(message); }});
}

void HudNotificationPresenter::CreateDiffViews(const DiffMessage& message)
{
    const auto* loot = message.LootId;
    if (!loot || !loot->ItemConfig)
        return;

    // nothing better greets with what it takes away
    auto changes = message.Diff;
    // Gains come first and each group keeps its order: +5, -2, +1 is announced as +5, +1, -2. The
    // message is const, hence the copy. Each stat gets an entry of its own, and one whose config
    // cannot be found is skipped.
    std::ranges::stable_partition(changes, [](auto& diff) { return diff.Value > 0; });
    for (const auto& diff : changes)
        if (const auto* stat = diff.StatId.Resource())
            EnqueueNotification({_diffBlueprint, [=, icon = loot->ItemConfig->Sprite()](SceneNode& view) {
                                     view.FindComponent<DiffView>()->Init(icon, *stat, diff.Value, diff.Operation);
                                 }});
}

void HudNotificationPresenter::CreateMonsterSpawnNoticeView(const MonsterSpawnedMessage& message)
{
    EnqueueNotification({_monsterSpawnNotification, [=](SceneNode& view) {
                             view.FindComponent<MonsterSpawnView>()->Init(message.MonsterName, message.MonsterCount);
                         }});
}

void HudNotificationPresenter::CreateItemSpawnNoticeView(const ItemSpawnMessage& message)
{
    EnqueueNotification({_itemSpawnNotification,
                         [=](SceneNode& view) { view.FindComponent<ItemSpawnView>()->Init(message.MessageKey); }});
}

void HudNotificationPresenter::EnqueueNotification(CreateViewRecipe recipe)
{
    _pendingNotifications.push_back(std::move(recipe));
    ShowNotification();
}

// At most one fiber runs, since two would move the same stack. A running one finds new recipes by
// itself. If fibers cannot run now, the recipes stay queued until a later call.
void HudNotificationPresenter::ShowNotification()
{
    if (!_animationFiber.IsRunning() && CanRunFibers())
        _animationFiber = StartFiber(*this, AnimateShowNotification());
}

Fiber HudNotificationPresenter::AnimateShowNotification()
{
    while (!_pendingNotifications.empty())
    {
        // Taken out of the queue before the first wait, because handlers may push more recipes
        // while the fiber is suspended and because the waits below read an empty queue as quiet.
        const auto recipe = std::move(_pendingNotifications.front());
        _pendingNotifications.pop_front();

        CreateNotification(recipe);
        co_await AnimateSlideUp();
        co_await AnimateSlideLeft();
        AddLastNotificationToContainer();

        // both are over at once when another entry waits
        co_await WaitForAutoFadeOut();
        co_await AutoAnimateShowDummy();
    }
}

Fiber HudNotificationPresenter::WaitForAutoFadeOut()
{
    for (double waited = 0; waited < _delayTimeSecond && _pendingNotifications.empty(); waited += Clock::Delta())
        co_await NextFrame();
}

Fiber HudNotificationPresenter::AutoAnimateShowDummy()
{
    // One blank fewer than there are slots is enough to push out every real entry: with 8 slots
    // the stack holds at most 7. The queue is checked before each row, so a new entry interrupts
    // the clearing after the current row.
    for (std::size_t row = 1; row < _notificationSlots.size() && _pendingNotifications.empty(); ++row)
    {
        CreateNotification({_dummyBlueprint});
        co_await AnimateSlideUp();
        AddLastNotificationToContainer();
    }
}

void HudNotificationPresenter::ClearSlotForNotification()
{
    // Leaves room for the entry about to be made. With 8 slots, 7 entries are cut to 6, and the
    // new one makes 7 again. AnimateSlideUp relies on this, as it takes one slot per entry from
    // the end of the list and must not ask for more than there are.
    while (!_notifications.empty() && _notifications.size() + 2 > _notificationSlots.size())
    {
        ObjectPool::ReturnOrDestroy(_notifications.front().Rect->Node());
        _notifications.pop_front();
    }
}

void HudNotificationPresenter::CreateNotification(const CreateViewRecipe& recipe)
{
    ClearSlotForNotification();

    auto& view = ObjectPool::Take(recipe.Blueprint, &_spawnParent->Node());
    auto& rect = *FindRect(view);
    // the stack has hung a used one on its top
    rect.SetAnchors(Vector2(0), Vector2(0));
    rect.SetPivot(Vector2(0));
    rect.SetAnchoredPosition(Vector2(0));

    const auto& made = _notifications.emplace_back(&rect, view.FindComponent<CanvasGroup>());
    // The newest entry starts with the opacity of the last slot. Setting it here also replaces
    // what a pooled view had before.
    if (made.Group)
        made.Group->SetAlpha(_notificationSlots.back().Opacity);
    // Filling comes before the rebuild, because the text can change the height, and AnimateSlideUp
    // reads that height to know how far to raise the stack.
    if (recipe.InitDelegate)
        recipe.InitDelegate(view);

    // the stack makes room for its height
    Layout::RebuildNow(rect);
}

Fiber HudNotificationPresenter::AnimateSlideUp()
{
    const float way = _notifications.back().Rect->Size().y + _containerVerticalLayout->Spacing();
    // Matches entries to the last slots, oldest first. With 3 entries and 8 slots these are slots
    // 5, 6 and 7: the oldest fades from the opacity of slot 6 to that of 5, the second from 7 to
    // 6, and the newest is left out as it already has that of 7.
    const auto slots = std::span(_notificationSlots).last(_notifications.size());

    return AnimateLerp(_containerShiftTime, [=, this](float t) {
        _containerTransform->SetAnchoredPosition({0, way * t});
        for (std::size_t i = 0; i + 1 < slots.size(); ++i)
            if (const auto& group = _notifications[i].Group)
                group->SetAlpha(std::lerp(slots[i + 1].Opacity, slots[i].Opacity, t));
    });
}

Fiber HudNotificationPresenter::AnimateSlideLeft()
{
    // The start is captured once. Reading the position anew in each frame would bend the even
    // movement.
    return AnimateLerp(_notificationShiftTime, [this, start = _spawnParent->AnchoredPosition()](float t) {
        _spawnParent->SetAnchoredPosition({std::lerp(start.x, 0.0f, t), start.y});
    });
}

// These three steps belong together, with no wait between them. The new row now takes up the space
// the container was raised by, so its offset must drop to zero at the same time or the stack would
// sit one row too high. The spawn parent goes back only once the entry has left it.
void HudNotificationPresenter::AddLastNotificationToContainer()
{
    _notifications.back().Rect->Node().SetParent(&_containerTransform->Node(), false);
    _containerTransform->SetAnchoredPosition(Vector2(0));
    _spawnParent->SetAnchoredPosition(_spawnParentInitPosition);
}

void HudNotificationPresenter::NotificationSlotSettings::Describe(TypeBuilder<NotificationSlotSettings>& type)
{
    type.Define({FIELD(Opacity)});
}

void HudNotificationPresenter::Describe(TypeBuilder<HudNotificationPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_delayTimeSecond),
        FIELD(_notificationSlots),
        FIELD(_containerShiftTime),
        FIELD(_notificationShiftTime),
        FIELD(_dummyBlueprint, .Required = true),
        FIELD(_diffBlueprint, .Required = true),
        FIELD(_killBlueprint, .Required = true),
        FIELD(_deathZoneMovementBlueprint, .Required = true),
        FIELD(_monsterSpawnNotification, .Required = true),
        FIELD(_itemSpawnNotification, .Required = true),
        FIELD(_containerTransform, .Required = true),
        FIELD(_spawnParent, .Required = true),
        FIELD(_containerVerticalLayout, .Required = true),
    });
    type.Operations({OPERATION(ShowNotification)});
}

}
