#include "screens/main/register_types.h"

#include "engine/describe/type_builder.h"
#include "screens/main/figure/developer_views.h"
#include "screens/main/figure/meta_player_view.h"
#include "screens/main/figure/stage_parts.h"
#include "screens/main/header/currency_display_component.h"
#include "screens/main/header/currency_view.h"
#include "screens/main/header/meta_header_presenter.h"
#include "screens/main/header/meta_main_camera_controller.h"
#include "screens/main/header/meta_menu_button.h"
#include "screens/main/matching/button_blocked_during_matching.h"
#include "screens/main/matching/download_progress_panel_component.h"
#include "screens/main/matching/main_meta_presenter.h"
#include "screens/main/matching/match_found_sound.h"
#include "screens/main/matching/matching_panel_presenter.h"
#include "screens/main/messages/discord_popup_user_message.h"
#include "screens/main/messages/meta_user_message_queue.h"
#include "screens/main/messages/rate_us_view.h"
#include "screens/main/preview/animator_fx_emitter.h"
#include "screens/main/profile/meta_profile_presenter.h"
#include "screens/main/profile/profile_and_name_presenter.h"
#include "screens/main/registration/nickname_validator.h"
#include "screens/main/registration/start_classes_presenter.h"
#include "screens/main/widgets/new_content_counter_view.h"
#include "screens/main/widgets/page_turner.h"
#include "screens/main/widgets/scroll_snap_rect.h"

namespace App::Client::Meta::Views
{

using Lib::Engine::TypeTable;

static void RegisterFrame(TypeTable& types)
{
    types.Add<CurrencyDisplayComponent>();
    types.Add<CurrencyView>();
    types.Add<Header::MetaMenuButton>();
    types.Add<Header::MetaHeaderPresenter>();
    types.Add<MetaMainCameraController>();

    types.Add<NewContentCounterView>();
    types.Add<PagerDots>();
    types.Add<ScrollSnapRect>();
    types.Add<PageTurner>();
}

static void RegisterMatching(TypeTable& types)
{
    types.Add<MainMetaPresenter>();
    types.Add<DownloadProgressPanelComponent>();
    types.Add<SquadModeChooseModalView>();
    types.Add<SquadModeChooseModalView::Setting>();
    types.Add<MatchingPanelPresenter>();
    types.Add<ButtonBlockedDuringMatching>();
    types.Add<MatchFoundSound>();
}

static void RegisterMessages(TypeTable& types)
{
    types.Add<MetaUserMessageQueue>();
    types.Add<CommunityLinkButton>();
    types.Add<StarButton>();
    types.Add<RateUsView>();
}

static void RegisterStage(TypeTable& types)
{
    types.Add<MannequinHolder>();
    types.Add<Lib::Engine::FindByTagObjectRef<IMenuMannequinOwner>>();
    types.Add<CharacterLoadingPanelPresenter>();
    types.Add<PlayerSquadInfoView>();
    types.Add<MetaPlayerView>();
    types.Add<MetaPlayerRotator>();
    types.Add<PlayerRenderTextureConnector>();

    types.Add<ADeveloperLabel>();
    types.Add<BuildTagView>();
    types.Add<ServerNameView>();
    types.Add<StatUriView>();
    types.Add<DebugMenuSpawner>();
}

static void RegisterClassChoice(TypeTable& types)
{
    types.Add<AnimatorFxEmitter>();
    types.Add<StartClassesPlayersView>();
    types.Add<NicknameValidator>();
    types.Add<StartClassesTapPanel::TapButton>();
    types.Add<StartClassesGenderPanel::ButtonColor>();
    types.Add<StartClassesPresenter>();
}

void RegisterMainScreenTypes(TypeTable& types)
{
    RegisterFrame(types);
    RegisterMatching(types);
    RegisterMessages(types);
    RegisterStage(types);
    RegisterClassChoice(types);

    types.Add<ProfileAndNamePresenter>();
    types.Add<MetaProfilePresenter>();
}

}
