/*
 * Adds the references and the view classes to the type table, through which their descriptions are
 * found. RegisterViewTypes is the entry point: it adds the references first, then the binders for
 * text, bools, whole numbers and other values, and the list view last. Classes are listed by hand,
 * so a new binder needs a line of its own here.
 */
#include "ui/views/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "ui/lists/dynamic_list_view.h"
#include "ui/views/bool_views.h"
#include "ui/views/int_views.h"
#include "ui/views/text_views.h"
#include "ui/views/value_views.h"

namespace Lib::Engine::UI
{

static void RegisterReferences(TypeTable& types)
{
    // The untyped base is added as well, since the typed references name it as the base in their
    // descriptions.
    types.Add<AInitializableRef>();
    types.Add<StringInitializableRef>();
    types.Add<IntInitializableRef>();
    types.Add<FloatInitializableRef>();
    types.Add<BoolInitializableRef>();
    types.Add<Vector2InitializableRef>();
    types.Add<Vector3InitializableRef>();
    types.Add<ColorInitializableRef>();
    types.Add<SpriteInitializableRef>();
    // This serves views that take a DateTime, such as TimeLeftToStringView. It is written out
    // because it has no alias among the references.
    types.Add<InitializableRef<DateTime>>();
    types.Add<ActionInitializableRef>();
    types.Add<ActionIntInitializableRef>();
    types.Add<ActionFloatInitializableRef>();
    types.Add<ActionBoolInitializableRef>();
    types.Add<ActionStringInitializableRef>();
}

void RegisterViewTypes(TypeTable& types)
{
    using namespace View;
    RegisterReferences(types);

    types.Add<StringToGwvTextView>();
    types.Add<BoolToGwvTextSelectorView>();
    types.Add<IntToGwvTextView>();
    types.Add<FloatToGwvTextView>();
    types.Add<IntToLocalizedTextView>();
    types.Add<TimeLeftToStringView>();

    types.Add<BoolToCanvasGroupAlphaView>();
    types.Add<BoolToColorConvertor>();
    types.Add<BoolToSceneNodeActiveView>();
    types.Add<BoolToSceneNodeSwitcherView>();
    types.Add<BoolToGraphicColorView>();
    types.Add<BoolToImageSpriteView>();
    types.Add<BoolToSelectableInteractableView>();
    // It has its own entry beside its base, because it is a separate type with a separate name.
    types.Add<BoolToInteractibleView>();
    types.Add<BoolToSizeView>();
    types.Add<BoolToUIGradientColorsView>();
    types.Add<BoolToUIScaleAnimationView>();

    types.Add<FixedProgressBar>();
    types.Add<IntToBoolViewSelector>();
    types.Add<IntToSceneNodesActiveView>();
    types.Add<IntToImageSpriteSelectorView>();

    types.Add<ColorToGraphicColorView>();
    types.Add<SpriteToImageView>();
    types.Add<FloatToFillView>();
    types.Add<FloatToSliderValueView>();
    types.Add<ActionToButtonClickView>();
    types.Add<ActionFloatToSliderValueChangedView>();

    types.Add<DynamicListView>();
}

}
