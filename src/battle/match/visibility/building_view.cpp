#include "battle/match/visibility/building_view.h"

#include "engine/describe/type_builder.h"
#include "engine/render/mesh_renderer.h"
#include "engine_support/scene/scene_node_extension.h"

namespace App::Client::Battle::Views::Buildings
{

using namespace Lib::Engine;

std::vector<BuildingView*> BuildingView::GetAllBuildingsWithPersistentOrder()
{
    auto buildings = FindAllComponents<BuildingView>(false);
    std::ranges::stable_sort(buildings, {}, [](const BuildingView* building) {
        Vector3 position = building->GetTransform().Position();
        return std::pair(position.x, position.z);
    });
    buildings.insert(buildings.begin(), nullptr);
    return buildings;
}

void RoofCollider::Describe(TypeBuilder<RoofCollider>& type) { type.Define<Component>({}); }
void BuildingViewId::Describe(TypeBuilder<BuildingViewId>& type) { type.Define<Component>({FIELD(Id)}); }

void StreamingObjectLink::Describe(TypeBuilder<StreamingObjectLink>& type)
{
    type.Define({FIELD(Link), FIELD(HasValue)});
}

void BuildingView::Describe(TypeBuilder<BuildingView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(Roof),
        FIELD(Interior),
        FIELD(DoorRenderer),
        FIELD(RoofColliders, .Former = "colliders"),
        FIELD(InsidesColliders),
        FIELD(_generatedTerrainMode),
        FIELD(RoofLinks),
        FIELD(InteriorLinks),
        FIELD(DoorLinks),
    });
}

}
