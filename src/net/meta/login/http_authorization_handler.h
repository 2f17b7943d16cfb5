#pragma once

#include "engine/loop/delayed_call.h"
#include "net/meta/http/i_http_client.h"
#include "net/meta/login/authorization_token_holder.h"
#include "net/meta/protocol/account_api.h"

#include <memory>
#include <optional>
#include <string>

namespace Lib::Net::Http
{

// Logs a device in, and again when its token has expired.
//
//   pre-registration -> OnRegistrationStarted -> token -> OnRegistrationCompleted             a returning player
//                                                      -> OnRegistrationContinue              a new one, who then calls
//   FinishRegister   -> OnRegistrationCompleted
//
// A step that fails through no fault of the player is repeated after two seconds, without limit. Only FinishRegister
// isn't: he looks at his button meanwhile.
class HttpAuthorizationHandler final : public Api::IResponseListener
{
public:
    using AccountInfoResult = Api::Protocol::Message::HttpResponse::Models::AccountInfoResult;

    HttpAuthorizationHandler(Engine::Guid clientGuid, std::shared_ptr<Api::IHttpClient> metaHttpClient,
                             std::shared_ptr<AuthorizationTokenHolder> tokenHolder,
                             std::optional<std::string> bestRegion);

    Engine::EventList<> OnRegistrationStarted;
    Engine::EventList<const AccountInfoResult&> OnRegistrationContinue;
    // FinishRegister has failed. With "is unclear": it may have been done.
    Engine::EventList<bool> OnRegistrationRefused;

    // With "is new". Also raised for each later answer to an AccountInfoRequest, and for each renewed token.
    Engine::EventList<const AccountInfoResult&, bool> OnRegistrationCompleted;

    // Does nothing once the account is known.
    void Initialize();

    void FinishRegister(std::string name, Mechanic::Battle::Model::BattleViewType::PlayerType playerType,
                        std::string startClass);

    void HandleServerEvent(const std::shared_ptr<const ServerResponseBase>& event) override;
    void HandleConnectionUpdate() override {}

private:
    void Authorize();
    void OnToken(const Api::Protocol::Message::HttpResponse::Models::AuthorizationResult& result);
    void OnAccountInfo(const Api::Protocol::Message::HttpResponse::AccountInfoResponse& response);
    void CompleteRegistration(bool isNew, bool hasNewToken);
    bool IsRegistered() const;
    Engine::DelayedCall* RepeaterFor(const ServerResponseBase& response);

    const Engine::Guid _clientGuid;
    const std::shared_ptr<Api::IHttpClient> _metaHttpClient;
    const std::shared_ptr<AuthorizationTokenHolder> _tokenHolder;
    const std::optional<std::string> _bestRegion;

    bool _authorizationAttempt = false;
    std::optional<AccountInfoResult> _accountInfoResult;

    // a refused call can ask for a token while the pre-registration waits for its repetition
    Engine::DelayedCall _registrationRepeater;
    Engine::DelayedCall _authorizationRepeater;
};

}
