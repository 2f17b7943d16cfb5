#pragma once

#include "client/battle/identities/create_identity_system.h"
#include "client/battle/identities/pooled_views.h"
#include "client/presentation/panels/stats_panel_proxies.h"
#include "client/presentation/teams/relations.h"
#include "engine/base/receiver.h"

namespace Mechanic::Battle::Impl::Client::System
{

class ActorsVisibilitySystem;

namespace Teams
{
class UpdateTeammateSystem;
}

using StatsPanels = PooledViews<StatsPanelProxy>;

// Gives a panel to each living fighter and monster that has a place for one, and takes it back when he falls. It knows
// the player's team from his latest data, also in frames without them.
class AttachStatsSystem final : public ECS::System, public Lib::Engine::Receiver
{
public:
    StatsPanels IdentityToStatsMap;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup, Teams::UpdateTeammateSystem>();
    }

    AttachStatsSystem(const CreateIdentitySystem& views, const Teams::UpdateTeammateSystem& teammates)
        : _views(views),
          _teammates(teammates)
    {}

    void DetachStats(std::uint32_t identity);

    // none while the player is dead
    StatsPanelProxy* OwnPanel() const { return IdentityToStatsMap.Find(_mainPlayer.Identity); }

    // Statuses lose their icons with it, and get new ones when it is shown again.
    void SetVisible(StatsPanelProxy& panel, bool visible);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void AttachStats(Entity data, std::uint32_t identity);
    bool IsTeammate(Entity data, std::uint32_t identity, bool isPlayer);
    std::string NameOf(std::uint32_t identity) const;

    const CreateIdentitySystem& _views;
    const Teams::UpdateTeammateSystem& _teammates;
    const float _healthPerBar = HealthPerBar();
    const bool _showsDebugNames = ShowsDebugNames();
    MainPlayerInfo _mainPlayer;
    ECS::Query _gone;
    ECS::Query _alive;

    static float HealthPerBar();
    static bool ShowsDebugNames();
};

class StatsPanelVisibilitySystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<AttachStatsSystem, ActorsVisibilitySystem>();
    }

    StatsPanelVisibilitySystem(const IdentityMap& identities, AttachStatsSystem& panels)
        : _identities(identities),
          _panels(panels)
    {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    const IdentityMap& _identities;
    AttachStatsSystem& _panels;
    ECS::Query _shown;
};

// Runs when camera and panels of this frame are there, so that nothing swims over its actor.
class UpdateAttachedUiPositionSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup, AttachStatsSystem>();
    }

private:
    void OnCreate() override;
    void OnUpdate() override;

    ECS::Query _attached;
};

}
