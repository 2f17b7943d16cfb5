#include "tools/level/register_types.h"

#include "engine/describe/type_table.h"
#include "tools/level/map_report.h"

namespace App::Level
{

void RegisterLevelTypes()
{
    static Lib::Engine::TypeTable types;
    types.Add<Blocks>();
    types.Add<PropRole>();
    types.Add<Side>();
    types.Add<PropKind>();
    types.Add<GroundLayer>();
    types.Add<PropTable>();
    types.Add<PlaceText>();
    types.Add<WaterText>();
    types.Add<RoadText>();
    types.Add<RegionText>();
    types.Add<StartText>();
    types.Add<PropText>();
    types.Add<RowText>();
    types.Add<SpotsText>();
    types.Add<CampText>();
    types.Add<MarkerKind>();
    types.Add<MarkerText>();
    types.Add<BushesText>();
    types.Add<ScatterText>();
    types.Add<MapText>();
    types.Add<MapReport::Body>();
    types.Add<MapReport::Start>();
    types.Add<MapReport>();
    types.Seal();
}

}
