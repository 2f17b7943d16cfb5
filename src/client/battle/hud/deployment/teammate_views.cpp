#include "client/battle/hud/deployment/teammate_views.h"

#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas_group.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

DeploySeats TeammatesAt(const DeploySettings& settings, std::int32_t point)
{
    DeploySeats seats;
    for (const auto& teammate : *settings.Teammates)
        if (teammate.SelectedPoint == point)
            seats.emplace_back(teammate);
    return seats;
}

void TeammateDeployStateView::Init(const DeploySeat& teammate)
{
    const auto& classes = Configs::GameConfigProvider::Instance().GetGameConfig().Classes;
    const auto* playerClass = teammate ? classes->GetPlayerClassByMetaUid(teammate->ClassUid) : nullptr;

    HasPlayer.Init(teammate.has_value());
    ClassIcon.Init(playerClass ? playerClass->InGameIcon : EmptyClassIcon);
    TeammateColor.Init(teammate ? teammate->Color.Color() : EmptyColor);
    IsDeployed.Init(teammate && teammate->IsDeployed);
    Name.Init(teammate ? teammate->Name : "");
}

void TeammateDeployStateView::Describe(TypeBuilder<TeammateDeployStateView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(HasPlayer),
        FIELD(ClassIcon),
        FIELD(TeammateColor),
        FIELD(IsDeployed),
        FIELD(Name),
        FIELD(EmptyClassIcon),
        FIELD(EmptyColor),
    });
}

void DeployTeammateFixedListView::Describe(TypeBuilder<DeployTeammateFixedListView>& type)
{
    type.Define<FixedElementListView>({});
}

void UndeployedTeammatesView::Init(const DeploySettings& settings)
{
    const auto undecided = TeammatesAt(settings, -1);
    TeammatesWithNoSelection.Init(undecided);
    HasEverybodyChosen.Init(undecided.empty());
    ProcessNotifications(settings);
    PlayNextNotificationIfNeeded();
}

void UndeployedTeammatesView::ProcessNotifications(const DeploySettings& settings)
{
    const auto before = std::exchange(_previousDeployedPlayers, {});
    for (const auto& teammate : *settings.Teammates)
    {
        if (!teammate.IsDeployed)
            continue;
        _previousDeployedPlayers.push_back(teammate.Guid);
        if (std::ranges::count(before, teammate.Guid) == 0)
            _playerDeployedNotifications.push_back(teammate);
    }
}

void UndeployedTeammatesView::PlayNextNotificationIfNeeded()
{
    // in the tutorial its node is off
    if (!_notificationFiber.IsRunning() && CanRunFibers())
        _notificationFiber = StartFiber(*this, AnimateNotifications());
}

Fiber UndeployedTeammatesView::AnimateNotifications()
{
    while (!_playerDeployedNotifications.empty())
    {
        CurrentNotification.Init(_playerDeployedNotifications.front());
        _playerDeployedNotifications.pop_front();
        IsShowingNotification.Init(true);
        NotificationCanvas->SetAlpha(1);

        co_await Seconds(NotificationIdleDuration);
        co_await SlideOut();
    }
    IsShowingNotification.Init(false);
}

Fiber UndeployedTeammatesView::SlideOut()
{
    auto& banner = RectOf(*NotificationCanvas);
    const auto home = banner.AnchoredPosition();
    for (float time = 0; time < NotificationHideDuration; time += static_cast<float>(Clock::Delta()))
    {
        const float share = time / NotificationHideDuration;
        banner.SetAnchoredPosition(home + Vector2(banner.Size().x * share, 0));
        NotificationCanvas->SetAlpha(1 - share);
        co_await NextFrame();
    }
    banner.SetAnchoredPosition(home);
}

void UndeployedTeammatesView::Describe(TypeBuilder<UndeployedTeammatesView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(TeammatesWithNoSelection),
        FIELD(HasEverybodyChosen),
        FIELD(IsShowingNotification),
        FIELD(CurrentNotification),
        FIELD(NotificationCanvas, .Required = true),
        FIELD(NotificationIdleDuration),
        FIELD(NotificationHideDuration),
    });
}

}
