#include "app/login/login_notice.h"

#include "app/meta/meta_facade.h"
#include "engine_support/localization/localization_manager.h"
#include "ui/modals/loading_screen_view.h"

namespace App::Client
{

void OfferNewLogin(const Api::Protocol::Http::MetaClientFactory::ConnectionContext& server)
{
    const auto address = Lib::Engine::Format("{0}:{1}", server.Address, server.Port);
    Lib::Engine::UI::ModalWindows::LoadingScreenView::OfferRetry(
        Lib::Localization::LocalizationManager::Instance().LocalizeTextWithParams("{{loading.sign_in_failed}}", true,
                                                                                  {{"[ADDRESS]", address}}),
        [] { Meta::MetaFacade::Current().ReconnectToMeta(); });
}

}
