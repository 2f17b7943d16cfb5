#include "tools/level/prop_table.h"

#include "engine/describe/type_builder.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

const PropKind* PropTable::FindProp(std::string_view name) const
{
    auto found = std::ranges::find(Props, name, &PropKind::Name);
    return found != Props.end() ? &*found : nullptr;
}

int PropTable::FindLayer(std::string_view name) const
{
    auto found = std::ranges::find(Layers, name, &GroundLayer::Name);
    return found != Layers.end() ? int(found - Layers.begin()) : -1;
}

void Describe(EnumBuilder<Blocks>& values) { values.Define({VALUE(None), VALUE(Walk), VALUE(All)}); }

void Describe(EnumBuilder<PropRole>& values)
{
    values.Define({VALUE(Plain), VALUE(Tree), VALUE(Bush), VALUE(Bridge), VALUE(Building)});
}

void Describe(EnumBuilder<Side>& values) { values.Define({VALUE(North), VALUE(East), VALUE(South), VALUE(West)}); }

void PropKind::Describe(TypeBuilder<PropKind>& type)
{
    type.Define({FIELD(Name), FIELD(Role), FIELD(Circle), FIELD(Box), FIELD(Blocks), FIELD(Height), FIELD(Reach),
                 FIELD(Scale), FIELD(Doors), FIELD(Colour), FIELD(Sound)});
}

void GroundLayer::Describe(TypeBuilder<GroundLayer>& type) { type.Define({FIELD(Name), FIELD(Tile), FIELD(Colour)}); }

void PropTable::Describe(TypeBuilder<PropTable>& type)
{
    type.Define({FIELD(Props), FIELD(Layers), FIELD(View), FIELD(MostProps), FIELD(MostTrees)});
}

}
