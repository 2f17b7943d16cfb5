#include "client/presentation/buildings/building_view_roof_system.h"

#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/world/camera_proxy.h"
#include "client/presentation/teams/update_teammate_system.h"

namespace Mechanic::Battle::Impl::Client::System
{

using App::Client::Battle::Views::Buildings::BuildingView;

void BuildingViewRoofSystem::OnCreate()
{
    RequireSingleton<Shared::Component::Snapshot::TagMainPlayer>();
    // the map is loaded before it
    RequireSingleton<CameraProxy>();
}

void BuildingViewRoofSystem::ProfiledUpdate()
{
    if (_buildings.empty())
        for (auto* view : BuildingView::GetAllBuildingsWithPersistentOrder())
            _buildings.push_back({view});

    for (std::size_t number = 1; number < _buildings.size(); ++number)
    {
        auto& building = _buildings[number];
        const bool isSeenInto = IsSeenInto(std::uint16_t(number));
        if (std::exchange(building.IsSeenInto, isSeenInto) != isSeenInto && building.View)
            isSeenInto ? building.View->HideRoof() : building.View->ShowRoof();
    }
}

bool BuildingViewRoofSystem::IsSeenInto(std::uint16_t number) const
{
    for (auto& [identity, member] : _teammates.IdentityToTeammate())
        if (member.VisibleBuildingsIds.Contains(number))
            return true;
    return false;
}

}
