/*
 * Adds the described types of the shared views to the type table in one call: popups, pictures and
 * video, flag components and samples. The types of the settings menu come in through their own
 * function, which gets the same table.
 */
#include "app/views/register_types.h"

#include "app/settings_menu/register_types.h"
#include "app/views/ab_flag_switchers.h"
#include "app/views/confirmation_popup.h"
#include "app/views/developer_samples.h"
#include "app/views/player_class_info_view.h"
#include "app/views/video_views.h"
#include "engine/describe/type_builder.h"

namespace App::Client::Shared
{

void RegisterSharedViews(Lib::Engine::TypeTable& types)
{
    types.Add<Views::ConfirmationPopupView>();
    types.Add<Views::ConfirmationPopupRootView>();
    types.Add<Meta::Views::PlayerClassInfoView>();
    types.Add<Views::WebImageView>();
    types.Add<Views::VideoPlayerView>();
    types.Add<Views::VideoPlayerModalView>();
    types.Add<Views::VideoPlayerButton>();
    Mechanic::Settings::View::RegisterSettingsMenuTypes(types);

    // The base is added ahead of the two switchers, whose descriptions name it as their base.
    types.Add<ABTesting::AFlagObjectSwitcher>();
    types.Add<ABTesting::ABFlagObjectSwitcher>();
    types.Add<ABTesting::HardFlagObjectSwitcher>();
    types.Add<ABTesting::UIRouteViewABFlagValidator>();

    // These two are reference types and not behaviours; TestPresenter describes a field of each.
    types.Add<Views::Test::TestInterfaceObjectRef>();
    types.Add<Views::Test::TestViewModelInitializableRef>();
    types.Add<Views::Test::TestPassiveView>();
    types.Add<Views::Test::TestPresenter>();
    types.Add<Lib::Engine::WebData::DynamicTextureTest>();
}

}
