#pragma once

#include "engine/describe/values.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Roles of members for an editor of effects: FIELD(Seconds, .EffectEditorField = EffectEditorFieldTypes::TimeValue)
struct EffectEditorFieldTypes
{
    enum Role : std::int8_t
    {
        Target,
        TimelineElementConfig,
        BeginningBlockIndex,
        EndBlockIndex,
        Feedback,
        MotionConfigData,
        StatusConfigData,
        ShapeConfig,
        DamageType,
        IsNegative,
        TimeValue,
    };
};

struct EffectEditorFieldAttribute
{
    // Sets the one member that has the role. None, several, or one of another type are an Error.
    static void SetValue(const Lib::Engine::WholeObject& object, const Lib::Engine::Value& value,
                         EffectEditorFieldTypes::Role fieldType);
};

}
