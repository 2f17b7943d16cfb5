/*
 * Adds the component types of canvases, graphics and layout to the caller's table, and then
 * installs the authored layout.
 */
#include "engine/ui/canvas/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/canvas/masks.h"
#include "engine/ui/graphics/canvas_particles.h"
#include "engine/ui/graphics/ellipse.h"
#include "engine/ui/graphics/four_color_gradient.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/raw_image.h"
#include "engine/ui/layout/authored_layout.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "engine/ui/layout/layout_element.h"
#include "engine/ui/layout/line_layout_group.h"

namespace Lib::Engine
{

void RegisterCanvasTypes(TypeTable& types)
{
    types.Add<Canvas>();
    types.Add<GraphicRaycaster>();
    types.Add<CanvasGroup>();
    // RectTransform, which both masks and Graphic name as a need, is not among the types added
    // here.
    types.Add<RectMask>();
    types.Add<Mask>();

    // Usable by itself too, since its own FillMesh gives a plain rectangle in its colour.
    types.Add<Graphic>();
    types.Add<Image>();
    types.Add<RawImage>();
    types.Add<Ellipse>();
    types.Add<FourColorGradient>();
    types.Add<CanvasParticles>();

    types.Add<LayoutGroup>();
    types.Add<LineLayoutGroup>();
    types.Add<HorizontalLayoutGroup>();
    types.Add<VerticalLayoutGroup>();
    types.Add<GridLayoutGroup>();
    types.Add<LayoutElement>();
    types.Add<ContentSizeFitter>();
    types.Add<AspectRatioFitter>();
    // Doesn't get the table, unlike the steps above, so registering into a second table runs this
    // again.
    InstallAuthoredLayout();
}

}
