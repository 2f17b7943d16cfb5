#pragma once

#include "client/presentation/panels/attach_stats_system.h"
#include "config/forward.h"

namespace Mechanic::Battle::Impl::Shared::Component::Casting
{
struct CastingComponent;
}

// What the panels above fighters and monsters tell.
namespace Mechanic::Battle::Impl::Client::System
{

class UpdateHpStatSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<AttachStatsSystem>();
    }

    explicit UpdateHpStatSystem(const StatsPanels& panels) : _panels(panels) {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    const StatsPanels& _panels;
    ECS::Query _healthy;
};

// The player's own cast: on his panel, or large on the HUD while he holds it. The bar moves in each frame.
class UpdateCastingTimerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<AttachStatsSystem>();
    }

    explicit UpdateCastingTimerSystem(const StatsPanels& panels) : _panels(panels) {}

private:
    using CastingTimerView = App::Client::Battle::Views::CastingTimerView;

    void OnCreate() override;
    void OnUpdate() override;

    void UpdatePlayer(Entity data, std::uint32_t identity);
    void Show(CastingTimerView& timer, const Shared::Component::Casting::CastingComponent& cast,
              const Shared::Configs::AbilityConfig& ability);

    const StatsPanels& _panels;
    ECS::Query _playerFromServeGroup;
    const Shared::Configs::AbilityConfig* _ability = nullptr; // of the cast
    double _castEnd = 0;
};

// Each status on an actor whose panel is shown has an icon there. The icon ends with the status.
class CreateStatusIconSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<AttachStatsSystem, StatsPanelVisibilitySystem>();
    }

    explicit CreateStatusIconSystem(const StatsPanels& panels) : _panels(panels) {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    const StatsPanels& _panels;
    ECS::Query _withoutIcon;
};

}
