#include "app/meta/client_meta_host.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_receive_reward_route.h"
#include "app/meta/meta_tutorial_flag.h"
#include "app/notifications/notification_manager.h"
#include "app/views/confirmation_popup.h"
#include "engine/loop/streams/combine.h"
#include "meta/states/league_state.h"
#include "meta/states/player_profile_state.h"
#include "ui/notifications/megacrate_update_notification_view.h"

namespace App::Client::Meta
{

using namespace Lib::Engine;

template <class TState>
static std::shared_ptr<const TState> FindState()
{
    auto* facade = MetaFacade::Find();
    return facade ? facade->GetStateProperty<TState>().Value() : nullptr;
}

ClientMetaHost& ClientMetaHost::Instance()
{
    static ClientMetaHost host;
    return host;
}

void ClientMetaHost::ShowMessage(const std::string& title, const std::string& text)
{
    Shared::Messages::ShowMessage(text, title);
}

void ClientMetaHost::ShowRewards(const std::vector<Mechanic::Meta::Models::MetaLoot>& drops)
{
    auto route = std::make_shared<Routes::MetaReceiveRewardRoute>();
    route->Rewards = Just(Views::MetaLootBox::LootBox{drops, {}, true});
    route->SkipChestAndCardSequence = true;
    MetaFacade::Current().ShowRewards(std::move(route));
}

void ClientMetaHost::ShowMegacrateNotice(std::int32_t impressions, std::int32_t impressionsRequired)
{
    using namespace UI::NonBlockingNotifications;

    if (auto* notices = NonBlockingNotificationManager::Instance())
        notices->AddForShowing(std::make_shared<UI::ModalWindows::MegacrateUpdateNotificationView::Setting>(
            NotificationPosition::Top, impressions, impressionsRequired));
}

std::shared_ptr<const States::PlayerProfileState> ClientMetaHost::FindProfileState() const
{
    return FindState<States::PlayerProfileState>();
}

std::shared_ptr<const States::LeagueState> ClientMetaHost::FindLeagueState() const
{
    return FindState<States::LeagueState>();
}

Shared::ABTesting::FeatureSwitcher ClientMetaHost::Features() { return ClientApp::Instance().FeatureSwitcher(); }

App::Notifications::INotificationManager& ClientMetaHost::Notifications()
{
    return ClientApp::Instance().NotificationManager();
}

bool ClientMetaHost::IsMetaTutorialFinished() const { return IS_TUTORIAL_FINISHED.Value(); }

bool ClientMetaHost::CanReconnectToMeta() const { return MetaFacade::Find(); }
void ClientMetaHost::ReconnectToMeta() { MetaFacade::Current().ReconnectToMeta(); }

}
