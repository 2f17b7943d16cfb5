/*
 * Describes the group's padding and spacing and the padding's four sides as fields with JSON
 * names, so a group can be written out as data.
 */
#include "engine/ui/horizontal_layout_group.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void LayoutPadding::Describe(TypeBuilder<LayoutPadding>& type)
{
    type.Define({
        FIELD(Left, .Json = "left"),
        FIELD(Right, .Json = "right"),
        FIELD(Top, .Json = "top"),
        FIELD(Bottom, .Json = "bottom"),
    });
}

void HorizontalLayoutGroup::Describe(TypeBuilder<HorizontalLayoutGroup>& type)
{
    type.Define<Component>({
        FIELD(_padding, .Json = "padding"),
        FIELD(_spacing, .Json = "spacing"),
    });
}

}
