#include "tools/level/map_text.h"

#include "engine/describe/type_builder.h"

#include <algorithm>

namespace App::Level
{

const PlaceText* MapText::FindPlace(std::string_view name) const
{
    auto found = std::ranges::find(Places, name, &PlaceText::Name);
    return found != Places.end() ? &*found : nullptr;
}

const RegionText* MapText::FindRegion(std::string_view name) const
{
    auto found = std::ranges::find(Regions, name, &RegionText::Name);
    return found != Regions.end() ? &*found : nullptr;
}

Vector2 MapText::OriginOf(std::string_view place) const
{
    auto* found = FindPlace(place);
    return found ? found->At : Vector2(0, 0);
}

void PlaceText::Describe(TypeBuilder<PlaceText>& type) { type.Define({FIELD(Name), FIELD(At), FIELD(Clearing)}); }

void WaterText::Describe(TypeBuilder<WaterText>& type)
{
    type.Define({FIELD(Place), FIELD(Points), FIELD(Width), FIELD(Ragged), FIELD(Beach)});
}

void RoadText::Describe(TypeBuilder<RoadText>& type)
{
    type.Define({FIELD(Name), FIELD(Place), FIELD(Ground), FIELD(Width), FIELD(Points)});
}

void RegionText::Describe(TypeBuilder<RegionText>& type)
{
    type.Define({FIELD(Name), FIELD(Place), FIELD(Ground), FIELD(Discs), FIELD(Ragged), FIELD(Cover), FIELD(PatchSize),
                 FIELD(OverRoads)});
}

void StartText::Describe(TypeBuilder<StartText>& type)
{
    type.Define({FIELD(Place), FIELD(At), FIELD(Ring), FIELD(Radius)});
}

void PropText::Describe(TypeBuilder<PropText>& type)
{
    type.Define({FIELD(Prop), FIELD(Place), FIELD(At), FIELD(Yaw), FIELD(Scale), FIELD(Holds)});
}

void RowText::Describe(TypeBuilder<RowText>& type)
{
    type.Define({FIELD(Props), FIELD(Place), FIELD(Lines), FIELD(Arcs), FIELD(Every), FIELD(Loose)});
}

void SpotsText::Describe(TypeBuilder<SpotsText>& type)
{
    type.Define({FIELD(Name), FIELD(Place), FIELD(At), FIELD(Count), FIELD(Ring), FIELD(Within)});
}

void CampText::Describe(TypeBuilder<CampText>& type) { type.Define<SpotsText>({FIELD(Table), FIELD(Monsters)}); }

void Describe(Lib::Engine::EnumBuilder<MarkerKind>& values)
{
    values.Define({VALUE(Actor), VALUE(Chest), VALUE(Monster), VALUE(Loot)});
}

void MarkerText::Describe(TypeBuilder<MarkerText>& type)
{
    type.Define<SpotsText>({FIELD(Kind), FIELD(Table), FIELD(BySystem), FIELD(Category)});
}

void BushesText::Describe(TypeBuilder<BushesText>& type) { type.Define<SpotsText>({FIELD(Prop), FIELD(Bushes)}); }

void ScatterText::Describe(TypeBuilder<ScatterText>& type)
{
    type.Define({FIELD(Name), FIELD(Props), FIELD(Density), FIELD(In), FIELD(NotIn), FIELD(Shore), FIELD(Roadside),
                 FIELD(Cover), FIELD(ClumpSize), FIELD(Yaw), FIELD(Add90ToEveryOther), FIELD(Stretch)});
}

void MapText::Describe(TypeBuilder<MapText>& type)
{
    type.Define({FIELD(Seed), FIELD(Centre), FIELD(Size), FIELD(HasGroundChunks), FIELD(IsOpen), FIELD(Places),
                 FIELD(Coast), FIELD(Lakes), FIELD(Rivers), FIELD(Roads), FIELD(Regions), FIELD(Starts),
                 FIELD(Buildings), FIELD(Rows), FIELD(Props), FIELD(Camps), FIELD(Markers), FIELD(Bushes),
                 FIELD(Scatter)});
}

}
