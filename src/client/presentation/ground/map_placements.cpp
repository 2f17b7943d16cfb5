#include "client/presentation/ground/map_placements.h"

#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Graphics
{

using namespace Lib::Engine;

std::string MapAddresses::Of(std::string_view map, std::string_view part)
{
    return Format("Levels/{0}/{1}", map, part);
}

void MapPlacements::Placement::Describe(TypeBuilder<Placement>& type)
{
    type.Define({FIELD(Blueprint), FIELD(Position), FIELD(Yaw), FIELD(Scale), FIELD(Building)});
}

void MapPlacements::Describe(TypeBuilder<MapPlacements>& type)
{
    type.Define<Asset>({FIELD(TerrainPosition), FIELD(Placements)});
}

}
