#include "tools/level/register_types.h"

#include "engine/describe/type_builder.h"
#include "tools/level/map_report.h"

namespace App::Level
{

void RegisterLevelTypes()
{
    static Lib::Engine::TypeTable types;
    types.Add<PropTable>();
    types.Add<SpotsText>();
    types.Add<MapText>();
    types.Add<MapReport>();
    types.Seal();
}

}
