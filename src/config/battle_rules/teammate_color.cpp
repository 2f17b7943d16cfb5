#include "config/battle_rules/teammate_color.h"

#include "engine/describe/type_builder.h"

namespace App::Settings::Resource
{

void TeammateColor::Describe(Lib::Engine::TypeBuilder<TeammateColor>& type)
{
    type.Define({FIELD(_teammateId, .Key = 0)});
}

}
