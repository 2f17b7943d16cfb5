#include "client/presentation/buildings/streamed_buildings.h"

#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Views::Buildings
{

using namespace Lib::Engine;

void StreamedBuildings::OnStarted()
{
    const auto views = BuildingView::GetAllBuildingsWithPersistentOrder();
    for (std::size_t number = 1; number < std::min(views.size(), Buildings.size()); ++number)
    {
        auto& view = *views[number];
        view.RoofLinks = Buildings[number].RoofLinks;
        view.InteriorLinks = Buildings[number].InteriorLinks;
        view.DoorLinks = Buildings[number].DoorLinks;
        view.EnableGeneratedTerrainMode();
    }
}

void StreamedBuildings::Parts::Describe(TypeBuilder<Parts>& type)
{
    type.Define({FIELD(RoofLinks), FIELD(InteriorLinks), FIELD(DoorLinks)});
}

void StreamedBuildings::Describe(TypeBuilder<StreamedBuildings>& type)
{
    type.Define<SceneBehaviour>({FIELD(Buildings)});
}

}
