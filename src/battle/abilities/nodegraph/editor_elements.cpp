/*
 * Sets the starting size of a group and describes the stored fields of groups and pinned views.
 */
#include "battle/abilities/nodegraph/editor_elements.h"

#include "engine/describe/type_builder.h"

namespace Lib::NodeGraph
{

void Group::Created()
{
    // The size is held twice, in Size and in Position, so both get 400 by 200.
    Size = {400, 200};
    Position.Width = Size.x;
    Position.Height = Size.y;
}

void Group::Describe(Engine::TypeBuilder<Group>& type)
{
    type.Define({
        FIELD(Color),
        FIELD(InnerNodeGuiDs),
        FIELD(Position),
        FIELD(Size),
        FIELD(Title),
    });
}

void PinnedElement::Describe(Engine::TypeBuilder<PinnedElement>& type)
{
    type.Define({
        FIELD(EditorType),
        FIELD(Opened),
        FIELD(Position),
    });
}

}
