/*
 * Enters the classes of the engine support layer into a type table that the caller owns, with one
 * Add per class, grouped by area. The localization checks are set up on the way. No step here
 * depends on a build setting or a platform, so the same classes are requested in each build.
 */
#include "engine_support/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine_support/developer/auto_start_button.h"
#include "engine_support/developer/delete_marker_object.h"
#include "engine_support/developer/disable_in_release.h"
#include "engine_support/developer/fast_debug_line_drawer.h"
#include "engine_support/device/notch_support.h"
#include "engine_support/downloads/download_test_behaviour.h"
#include "engine_support/downloads/load_from_lodestore.h"
#include "engine_support/importable_config.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/localization_checks.h"
#include "engine_support/localization/localization_config.h"
#include "engine_support/localization/localized_glyphweave_component.h"
#include "engine_support/localization/translation.h"
#include "engine_support/pooling/destroy_after_delay.h"
#include "engine_support/pooling/object_pool_manager.h"
#include "engine_support/prefs/storable_per_guid_keystash_singleton.h"
#include "engine_support/rendering/blueprint_optimization.h"
#include "engine_support/rendering/constant_rotation.h"
#include "engine_support/rendering/shader_property_name.h"
#include "engine_support/scene/engine_events.h"
#include "engine_support/scene/interface_object_ref.h"
#include "engine_support/scene/tags.h"
#include "engine_support/scene/transform_path.h"
#include "engine_support/text/glyphweave_asset_settings.h"
#include "engine_support/timing/fiber_delayed_executor.h"

namespace Lib::Engine
{

void RegisterEngineSupportTypes(TypeTable& types)
{
    types.Add<Mechanic::IImportableConfig>();
    types.Add<Prefs::UserStamps>();

    types.Add<Localization::Translation>();
    types.Add<Localization::LanguageConfig>();
    types.Add<Localization::LocalizationConfig>();
    types.Add<Localization::LocalizedComponent>();
    types.Add<Localization::LocalizedGlyphweaveComponent>();
    // Unlike its neighbours this call isn't given the table, so what it adds is kept elsewhere.
    Localization::AddLocalizationChecks();

    // HasTag for scene nodes looks for a TagBehaviour among a node's components and asks it about
    // a TagObject.
    types.Add<TagObject>();
    types.Add<TagBehaviour>();
    types.Add<TagObjectRef>();
    // InterfaceObjectRef is a template with one class per interface. Here just the base that they
    // share is added, which holds their stored field.
    types.Add<AnyObjectRef>();
    types.Add<TransformPath>();

    // Two separate classes for two kinds of argument: one passes a sprite to its calls, the other
    // a video clip.
    types.Add<Events::EngineEventSprite>();
    types.Add<Events::EngineEventVideoClip>();
    types.Add<Assets::LoadSpriteFromLodestore>();
    types.Add<Assets::LoadVideoClipFromLodestore>();

    types.Add<UI::Glyphweave::GlyphweaveAssetSettings>();

    // A plain value and no behaviour: it is described without a base and has its name as the one
    // described field.
    types.Add<ShaderPropertyName>();
    types.Add<ConstantRotation>();
    // Tools leave these two on templates, so they are registered although the program itself reads
    // neither.
    types.Add<BlueprintOptimizationResult>();
    types.Add<BlueprintOptimizationSource>();

    types.Add<Pooling::PoolableObject>();
    types.Add<Pooling::ObjectPoolManager>();
    types.Add<Pooling::DestroyAfterDelay>();
    types.Add<Utils::FiberDelayedExecutor>();

    // The namespace and the class in it share a name, hence the doubled qualifier.
    types.Add<NotchSupport::NotchSupport>();
    types.Add<NotchSupport::NotchSupportHorizontalLayoutGroup>();

    // The developer helpers are added without a condition too, so leaving them out of a build
    // takes more than a build flag elsewhere.
    types.Add<AutoStartButtonTag>();
    types.Add<AutoStartButtonClicker>();
    types.Add<DisableInRelease>();
    types.Add<WebData::NativeDownload::DownloadTestBehaviour>();
    types.Add<FastDebugLineDrawer>();
    types.Add<Utils::DeleteMarkerObject>();
}

}
