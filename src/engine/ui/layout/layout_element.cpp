/*
 * Answers what a node wants from three stored vectors, one component for each axis, and marks the
 * layout when a setter really changes a value.
 */
#include "engine/ui/layout/layout_element.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

LayoutSizes LayoutElement::Measure(RectAxis axis)
{
    return {Along(_min, axis), Along(_preferred, axis), Along(_flexible, axis)};
}

void LayoutElement::Change(Vector2& member, RectAxis axis, float value)
{
    // Only the changed axis is marked: a new preferred width marks no heights here.
    if (std::exchange(Along(member, axis), value) != value)
        Layout::Mark(*this, Only(axis));
}

void LayoutElement::Describe(TypeBuilder<LayoutElement>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_min, .Json = "min"),
        FIELD(_preferred, .Json = "preferred"),
        FIELD(_flexible, .Json = "flexible"),
        FIELD(_priority, .Json = "priority"),
    });
    type.Needs<RectTransform>();
    type.AfterLoad<&LayoutElement::MarkLayout>();
}

}
