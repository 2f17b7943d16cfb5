/*
 * Describes two mask components that do no clipping themselves: the listing of graphics looks them
 * up on the nodes.
 */
#include "engine/ui/canvas/masks.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"

namespace Lib::Engine
{

void RectMask::Describe(TypeBuilder<RectMask>& type)
{
    type.Define<Component>({});
    type.Needs<RectTransform>();
}

void Mask::Describe(TypeBuilder<Mask>& type)
{
    type.Define<Component>({FIELD(ShowsGraphic)});
    type.Needs<RectTransform>();
}

}
