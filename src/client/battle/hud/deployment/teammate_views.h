/*
 * Declares the views that show teammates during deployment: a single seat, a fixed list of seats,
 * and the list of the undecided with its announcements. Values enter through Init, and the views
 * hold InitializableRef members for the elements that take the parts. A seat is an optional, so an
 * empty one travels the same path as a taken one. The last view also keeps a queue, a list of ids
 * and a fiber handle from one Init to the next.
 */
#pragma once

#include "client/battle/hud/hud_names.h"
#include "net/battle/protocol/deploy_settings.h"
#include "ui/lists/fixed_list_initializers.h"
#include "ui/views/initializable_ref.h"

#include <deque>

namespace App::Client::Battle::Views
{

using Lib::Engine::UI::IInitializable;
using Lib::Engine::UI::InitializableRef;
using Mechanic::Deploy::Model::DeploySettings;

// none: an empty seat
using DeploySeat = std::optional<DeploySettings::TeammateState>;
using DeploySeats = std::vector<DeploySeat>;

DeploySeats TeammatesAt(const DeploySettings& settings, std::int32_t point);

// Takes two kinds of value, a seat and a colour, through separate Init overloads.
class TeammateDeployStateView final : public SceneBehaviour,
                                      public IInitializable<DeploySeat>,
                                      public IInitializable<Color>
{
public:
    void Init(const DeploySeat& teammate) override;
    // Only stores the colour. No bound element is touched here, so this call alone changes nothing
    // on screen.
    void Init(const Color& color) override { EmptyColor = color; }

    static void Describe(TypeBuilder<TeammateDeployStateView>& type);

private:
    InitializableRef<bool> HasPlayer;
    InitializableRef<Ref<Sprite>> ClassIcon;
    InitializableRef<Color> TeammateColor;
    InitializableRef<bool> IsDeployed;
    InitializableRef<std::string> Name;
    Ref<Sprite> EmptyClassIcon;
    Color EmptyColor = Color::White();
};

class DeployTeammateFixedListView final : public Lib::Engine::UI::Collections::FixedElementListView<DeploySeat>
{
public:
    static void Describe(TypeBuilder<DeployTeammateFixedListView>& type);
};

// Lists who has not chosen yet, and announces those who have deployed, one after the other.
class UndeployedTeammatesView final : public SceneBehaviour, public IInitializable<DeploySettings>
{
public:
    void Init(const DeploySettings& settings) override;

    static void Describe(TypeBuilder<UndeployedTeammatesView>& type);

private:
    void ProcessNotifications(const DeploySettings& settings);
    void PlayNextNotificationIfNeeded();
    Lib::Engine::Fiber AnimateNotifications();
    Lib::Engine::Fiber SlideOut();

    InitializableRef<DeploySeats> TeammatesWithNoSelection;
    InitializableRef<bool> HasEverybodyChosen;
    InitializableRef<bool> IsShowingNotification;
    // Takes a seat and so could be given none, while the queue below holds plain states and can
    // never contain an empty seat.
    InitializableRef<DeploySeat> CurrentNotification;
    Ref<CanvasGroup> NotificationCanvas;
    float NotificationIdleDuration = 2;
    float NotificationHideDuration = 0.3f;

    std::deque<DeploySettings::TeammateState> _playerDeployedNotifications;
    std::vector<Lib::Engine::Guid> _previousDeployedPlayers;
    Lib::Engine::FiberHandle _notificationFiber;
};

}
