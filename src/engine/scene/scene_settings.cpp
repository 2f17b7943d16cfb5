/*
 * Describes the light and haze fields to the type system, on top of Asset; a new field must be
 * listed here to be known there.
 */
#include "engine/scene/scene_settings.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void SceneSettings::Describe(TypeBuilder<SceneSettings>& type)
{
    type.Define<Asset>({
        FIELD(AmbientLight),
        FIELD(AmbientFromBelow),
        FIELD(RimColor),
        FIELD(HasHaze),
        FIELD(HazeColor),
        FIELD(HazeStart),
        FIELD(HazeEnd),
    });
}

}
