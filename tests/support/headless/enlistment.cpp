/*
 * Drives one account through login, registration and the matchmaking queue. The constructor wires
 * the client, the login handler and the token holder that both of them and Id() share. From then
 * on AskForStatus re-arms itself, and HandleServerEvent acts on the answers: it stores the
 * battle's address and id, or asks to join the queue.
 */
#include "tests/support/headless/enlistment.h"

#include "config/app_settings/app_settings.h"
#include "config/app_settings/install_guid_provider.h"
#include "net/meta/login/authorization_token_holder.h"
#include "net/meta/login/token_data.h"
#include "net/meta/offline/meta_client_factory.h"
#include "net/meta/protocol/matchmaking_api.h"

namespace Headless
{

using namespace Lib::Net::Http;
using namespace Api::Protocol::Message;
using Mechanic::Matching::Model::MetaMatchingQueueState;

Enlistment::Enlistment() : _tokens(std::make_shared<AuthorizationTokenHolder>())
{
    const auto server = App::Settings::AppSettings::GetMetaServerCredentials();
    _client = Api::Protocol::Http::MetaClientFactory().CreateMetaClient(server.Address, server.Port, _tokens);
    _client->AddListener(*this);

    TokenData::Clear();
    _login = std::make_unique<HttpAuthorizationHandler>(App::Settings::InstallGuidProvider::GetInstallGuid(), _client,
                                                        _tokens, std::nullopt);
    // Hooked up before Initialize, so that a registration step raised from there already finds its
    // listener.
    _login->OnRegistrationContinue.Add({this, &Enlistment::Register});
    _login->Initialize();
    AskForStatus();
}

Lib::Engine::Guid Enlistment::Id() const { return _tokens->UserId(); }

void Enlistment::Register(const HttpAuthorizationHandler::AccountInfoResult&)
{
    _login->FinishRegister("Wanderer", Mechanic::Profile::Model::CharacterProfile::Empty().PlayerType, "melee");
}

void Enlistment::AskForStatus()
{
    // Re-armed before the check: a question that falls due while login is still under way is
    // skipped, but the next one comes all the same.
    _nextQuestion.After(1, {this, &Enlistment::AskForStatus});
    if (_client->CurrentAuthorizationState() == AuthorizationState::RegistrationCompleted)
        _client->Call(std::make_shared<HttpCalls::MatchmakingStatusRequest>());
}

void Enlistment::HandleServerEvent(const std::shared_ptr<const ServerResponseBase>& event)
{
    // The listener hears other responses too. The answer to a join request is passed over here;
    // its effect shows in a later status.
    auto* answer = dynamic_cast<const HttpResponse::MatchmakingStatusResponse*>(event.get());
    if (!answer)
        return;
    // In other states he just waits for the next answer. Address and id stay as they were while he
    // queues again.
    if (auto& status = answer->GetResult(); status.Status == MetaMatchingQueueState::Matched)
    {
        BattleServer = App::Settings::IPEndpointHelper::CreateIpEndpoint(status.Address);
        BattleId = status.Uuid;
    }
    else if (status.Status == MetaMatchingQueueState::NotInQueue)
        _client->Call(std::make_shared<HttpCalls::MatchmakingJoinRequest>());
}

}
