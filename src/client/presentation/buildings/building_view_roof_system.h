#pragma once

#include "battle/match/visibility/building_view.h"
#include "client/battle/world/client_system_groups.h"
#include "engine_support/profiling/profiled_component_system.h"

namespace Mechanic::Battle::Impl::Client::System
{

namespace Teams
{
class UpdateTeammateSystem;
}

// A building is open while any member of the squad sees into it.
class BuildingViewRoofSystem final : public App::Client::Battle::Graphics::Profiling::ProfiledComponentSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.After<SynchronizationSystemGroup>(); }

    explicit BuildingViewRoofSystem(const Teams::UpdateTeammateSystem& teammates) : _teammates(teammates) {}

protected:
    void OnCreate() override;
    std::string_view Tag() const override { return "BuildingViewRoofSystem"; }
    void ProfiledUpdate() override;

private:
    struct Building
    {
        Lib::Engine::Ref<App::Client::Battle::Views::Buildings::BuildingView> View;
        bool IsSeenInto = false;
    };

    bool IsSeenInto(std::uint16_t number) const;

    const Teams::UpdateTeammateSystem& _teammates;
    std::vector<Building> _buildings; // by their numbers
};

}
