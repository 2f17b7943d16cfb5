#include "screens/main/messages/discord_popup_user_message.h"

#include "app/client/client_app.h"
#include "config/app_settings/build_values.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views
{

using App::Settings::BuildValues;

bool DiscordPopupUserMessage::NeedToShow()
{
    auto& app = ClientApp::Instance();
    return app.ComesFromFinishedBattle() && app.ClientStatistics().LocalStatistics.PlayedBattlesCount() == 2;
}

Fiber DiscordPopupUserMessage::TryShow()
{
    if (NeedToShow())
        co_await UI::ModalWindows::ShowModal<DiscordModalSetting>()->HiddenTask();
}

void CommunityLinkButton::OnCreated() { Node().SetActive(*BuildValues::CommunityPage != 0); }

void CommunityLinkButton::OnClick() { Lib::Engine::Device::OpenAddress(BuildValues::CommunityPage); }

void CommunityLinkButton::Describe(TypeBuilder<CommunityLinkButton>& type) { type.Define<AButtonAction>({}); }

}
