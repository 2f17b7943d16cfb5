#pragma once

#include "config/app_settings/ip_endpoint.h"
#include "engine/loop/delayed_call.h"
#include "net/meta/http/i_http_client.h"
#include "net/meta/login/http_authorization_handler.h"

namespace Headless
{

// A headless player's dealings with the meta server of the settings: he logs in as this machine's device, registers
// if he must, and queues whenever he has no battle. One in a process; he acts while frames run.
class Enlistment final : public Api::IResponseListener
{
public:
    Enlistment();

    // all once he has been given his first battle
    Lib::Engine::Guid Id() const;
    std::optional<App::Settings::IpEndpoint> BattleServer;
    std::string BattleId;

private:
    void HandleServerEvent(const std::shared_ptr<const Lib::Net::Http::ServerResponseBase>& event) override;
    void HandleConnectionUpdate() override {}
    void Register(const Lib::Net::Http::HttpAuthorizationHandler::AccountInfoResult& account);
    void AskForStatus();

    std::shared_ptr<Lib::Net::Http::AuthorizationTokenHolder> _tokens;
    std::shared_ptr<Api::IHttpClient> _client;
    std::unique_ptr<Lib::Net::Http::HttpAuthorizationHandler> _login;
    Lib::Engine::DelayedCall _nextQuestion;
};

}
