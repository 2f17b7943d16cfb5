/*
 * Adds the widget classes to the type table, split by area into static helpers that
 * RegisterWidgetTypes runs in turn on the same table. RegisterUiFrameworkTypes calls that one
 * function, so the grouping stays private to this place. An entry passes a class and no object, so
 * the header that declares the class has to be among the includes.
 */
#include "ui/register_widget_types.h"

#include "engine/describe/type_builder.h"
#include "ui/animated/animated_progress.h"
#include "ui/animated/progress_bars.h"
#include "ui/effects/camera_parallax.h"
#include "ui/effects/graphic_material_value_animator.h"
#include "ui/effects/ui_flare_effect.h"
#include "ui/effects/video_slide_show.h"
#include "ui/elements/audio_ui_components.h"
#include "ui/elements/blocking_panel.h"
#include "ui/elements/control_companions.h"
#include "ui/elements/hint.h"
#include "ui/elements/multi_image_controls.h"
#include "ui/elements/tap_only_button.h"
#include "ui/elements/ui_rect_swipe_detector.h"
#include "ui/flying/flying_items_bucket.h"
#include "ui/flying/flying_items_component.h"
#include "ui/layout/custom_ui_mesh.h"
#include "ui/layout/flow_layout_group.h"
#include "ui/layout/size_followers.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

namespace Lib::Engine::UI
{

// The directive opens LoopScroll for this function alone, so its names do not mix with those of
// the other helpers.
static void RegisterLoopScrollTypes(TypeTable& types)
{
    using namespace LoopScroll;
    types.Add<LoopScrollRect>();
    types.Add<LoopVerticalScrollRect>();
    types.Add<LoopHorizontalScrollRect>();
}

// These classes are found without a using directive, from the namespace that encloses the helper.
static void RegisterLayoutTypes(TypeTable& types)
{
    types.Add<FlowLayoutGroup>();
    types.Add<RelativeSizeAndPosition>();
    types.Add<FlexibleLayoutGroup>();
    types.Add<AspectRatioToLayoutElement>();
    types.Add<GlyphweaveFontAutoSize>();
    types.Add<CustomUiMesh>();
}

static void RegisterBarTypes(TypeTable& types)
{
    types.Add<AnimatedProgress>();
    types.Add<BasicProgressBar>();
    types.Add<ColoredProgressBar>();
    types.Add<RadialProgressBar>();
}

// Interfaces and settings are listed here beside the components, so the table is not limited to
// what sits on a node.
static void RegisterFlyingTypes(TypeTable& types)
{
    using namespace FlyingItems;
    types.Add<IFlyPointAnimation>();
    types.Add<PulsatingPointAnimationSetting>();
    types.Add<ParticlePulsatingPointAnimationSetting>();
    types.Add<IFlyingBucketSetting>();
    types.Add<FlyingBucketSetting>();
    types.Add<FlyingAnimationSetting>();
    types.Add<FlyingOriginComponent>();
    types.Add<FlyingDestinationComponent>();
    types.Add<FlyingItemsBucket>();
    types.Add<FlyingItemsComponent>();
}

static void RegisterEffectTypes(TypeTable& types)
{
    types.Add<VideoSlideShow>();
    types.Add<UIFlareEffect>();
    types.Add<CameraParallax>();
    types.Add<GraphicMaterialValueAnimator>();
}

static void RegisterElementTypes(TypeTable& types)
{
    using namespace Elements;
    types.Add<TapOnlyButton>();
    types.Add<TouchListener>();
    types.Add<BlockingPanel>();
    types.Add<HintBoundary>();
    types.Add<Hint>();
    types.Add<UiRectSwipeDetector>();
    // The spelling has to stay as it is, since it must match the name under which the class is
    // declared.
    types.Add<MultiImageSelecatble>();
    types.Add<MultiImageButton>();
    types.Add<AToggleFollower>();
    types.Add<MultiImageToggle>();
    types.Add<ToggleOffGraphic>();
    types.Add<SliderValueToText>();
    types.Add<SyncActiveState>();
    types.Add<AButtonAction>();
    types.Add<OpenUrlButton>();

    using namespace App::Client::Battle::Audio::UiComponents;
    // The audio components live outside the library's namespace, so a second directive opens
    // theirs. It adds to Elements and does not replace it: from here to the end of the function, a
    // plain name that both contain would be ambiguous.
    types.Add<AAudioUiComponent>();
    types.Add<AudioButton>();
    types.Add<AudioTapOnlyButton>();
    types.Add<AudioToggle>();
    types.Add<AudioSlider>();
}

// The helpers are static and are called from here alone, so a new group takes effect only once it
// has a line in this body. The order of the calls follows that of the helpers above.
void RegisterWidgetTypes(TypeTable& types)
{
    RegisterLoopScrollTypes(types);
    RegisterLayoutTypes(types);
    RegisterBarTypes(types);
    RegisterFlyingTypes(types);
    RegisterEffectTypes(types);
    RegisterElementTypes(types);
}

}
