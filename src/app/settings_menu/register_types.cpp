/*
 * Adds the component types of the settings and account linking windows to the caller's type table.
 */
#include "app/settings_menu/register_types.h"

#include "app/settings_menu/account_progress_view.h"
#include "app/settings_menu/settings_account_tab.h"
#include "app/settings_menu/settings_menu_modal_view.h"
#include "app/settings_menu/settings_menu_tabs.h"
#include "app/settings_menu/social_login_modal_view.h"
#include "app/views/meta_icon_view.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Settings::View
{

// A new component of these windows needs a line here besides its Describe. SettingsMenuTabs::Tab
// and SocialLoginButton have no line: they are described without SceneBehaviour as a base.
void RegisterSettingsMenuTypes(Lib::Engine::TypeTable& types)
{
    types.Add<SettingsMenuTabs>();
    types.Add<SettingsAccountTab>();
    types.Add<SettingsMenuModalView>();

    types.Add<App::Client::Meta::Views::MetaIconView>();
    types.Add<AccountProgressView>();
    types.Add<SelectAccountProgressView>();
    types.Add<SocialLoginModalView>();
}

}
