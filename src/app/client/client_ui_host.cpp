#include "app/client/client_ui_host.h"

#include "app/client/client_app.h"
#include "app/main_object.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "app/views/confirmation_popup.h"

namespace App::Client
{

using namespace Lib::Engine;
using Meta::MetaFacade;

bool ClientUiHost::CanHideLoading() const
{
    const auto& facade = ClientApp::Instance().Facade();

    // The loading route has no screen. States may come for an account that is refused, and a token be of an earlier
    // login.
    if (auto* meta = dynamic_cast<MetaFacade*>(facade.get());
        meta && dynamic_cast<Meta::Routes::MetaLoadingRoute*>(meta->Router.CurrentRoute().Value().get()))
        return false;
    return facade && facade->CanHideLoading();
}

std::shared_ptr<UI::ModalWindows::IModalSetting> ClientUiHost::MakeConfirmation(std::string title, std::string text,
                                                                                Delegate<void()> confirmed)
{
    const auto popup = std::make_shared<Shared::Views::ConfirmationPopupSetting>();
    popup->Title = std::move(title);
    popup->Text = std::move(text);
    popup->ConfirmAction = std::move(confirmed);
    return popup;
}

bool ClientUiHost::IsInMeta() const { return dynamic_cast<MetaFacade*>(ClientApp::Instance().Facade().get()); }

void ClientUiHost::JoinBattle(const std::string& host, std::uint32_t port, const std::string& battleId)
{
    MetaFacade::Current().HandleTransition(host, port, battleId, 1);
}

void ClientUiHost::SwitchToNewMeta(const std::string& host, std::uint32_t port)
{
    MetaFacade::Current().SwitchToNewMeta(host, port);
}

void ClientUiHost::OpenTutorial() { MetaFacade::Current().HandleTutorialTransition(); }
void ClientUiHost::Launch() { Main::Instance().Launch(); }

}
