#include "net/meta/login/http_authorization_handler.h"

#include "core/basis/process_services.h"

namespace Lib::Net::Http
{

using namespace Engine;
using namespace Api::Protocol::Message::HttpCalls;
using namespace Api::Protocol::Message::HttpResponse;

static constexpr double RepeatSeconds = 2;

template <class T>
static const T* As(const auto* record)
{
    return dynamic_cast<const T*>(record);
}

// Readable as it may be, a success without its result is of no more use.
static bool IsUnreadable(const ServerResponseBase& response)
{
    auto* account = As<AccountInfoResponse>(&response);
    auto* token = As<AuthorizationResponse>(&response);
    return As<UnreadableResponse>(&response) || (account && !account->Result) || (token && !token->Result);
}

static bool IsServersFault(const ServerResponseBase& response)
{
    return IsUnreadable(response) || response.StatusCode >= 500;
}

HttpAuthorizationHandler::HttpAuthorizationHandler(Guid clientGuid, std::shared_ptr<Api::IHttpClient> metaHttpClient,
                                                   std::shared_ptr<AuthorizationTokenHolder> tokenHolder,
                                                   std::optional<std::string> bestRegion)
    : _clientGuid(clientGuid),
      _metaHttpClient(std::move(metaHttpClient)),
      _tokenHolder(std::move(tokenHolder)),
      _bestRegion(std::move(bestRegion))
{
    _metaHttpClient->AddListener(*this);
}

void HttpAuthorizationHandler::Initialize()
{
    if (!_accountInfoResult)
        _metaHttpClient->Call(std::make_shared<PreRegisterByGuidRequest>(_clientGuid, _bestRegion));
}

void HttpAuthorizationHandler::FinishRegister(std::string name,
                                              Mechanic::Battle::Model::BattleViewType::PlayerType playerType,
                                              std::string startClass)
{
    const auto registration = std::make_shared<FinishRegisterRequest>(
        std::move(startClass), Mechanic::Profile::Model::CharacterProfile{std::move(name), playerType});
    // his token has expired while he chose: the refused call has asked for another one
    if (!_metaHttpClient->Call(registration))
        OnRegistrationRefused.Raise(true);
}

void HttpAuthorizationHandler::HandleServerEvent(const std::shared_ptr<const ServerResponseBase>& event)
{
    if (auto* repeater = RepeaterFor(*event))
    {
        Delegate<bool(std::shared_ptr<const HttpRequestBase>)> call(_metaHttpClient, &Api::IHttpClient::Call);
        return repeater->AfterRealTime(RepeatSeconds, [call, request = event->Request] { call(request); });
    }

    if (As<FinishRegisterRequest>(event->Request.get()))
        if (const bool isUnclear = IsServersFault(*event); isUnclear || !As<AccountInfoResponse>(event.get()))
            OnRegistrationRefused.Raise(isUnclear);

    if (As<AuthorizeByGuidRequest>(event->Request.get()))
    {
        // after a refusal, the next refused call makes a new attempt
        _authorizationAttempt = false;
        if (auto* token = As<AuthorizationResponse>(event.get()))
            OnToken(token->GetResult());
    }
    else if (As<UnauthorizedResponse>(event.get()) && !_tokenHolder->IsTokenValid())
        Authorize();
    // the server doesn't know the token, whatever the clock says; an attempt that waits for its repetition goes on
    else if (As<UnauthorizedResponse>(event.get()) && !_authorizationAttempt)
        _authorizationRepeater.AfterRealTime(RepeatSeconds, {this, &HttpAuthorizationHandler::Authorize});
    else if (auto* account = As<AccountInfoResponse>(event.get()); account && account->Result)
        OnAccountInfo(*account);
}

// none: the request that it answers is not sent again
DelayedCall* HttpAuthorizationHandler::RepeaterFor(const ServerResponseBase& response)
{
    auto* request = response.Request.get();
    if (As<PreRegisterByGuidRequest>(request) && (IsUnreadable(response) || !As<AccountInfoResponse>(&response)))
        return &_registrationRepeater;
    if (As<AuthorizeByGuidRequest>(request) && IsServersFault(response))
        return &_authorizationRepeater;
    return nullptr;
}

void HttpAuthorizationHandler::Authorize()
{
    if (!std::exchange(_authorizationAttempt, true))
        _metaHttpClient->Call(std::make_shared<AuthorizeByGuidRequest>(_clientGuid));
}

void HttpAuthorizationHandler::OnToken(const Models::AuthorizationResult& result)
{
    _tokenHolder->SetToken(result.Token, result.SocketToken, result.Uuid,
                           DateTimeOffset(DateTime::UtcNow() + TimeSpan::FromSeconds(result.LifeTime)));
    if (auto& report = Basis::ProcessServices::Instance().ReportAuthorized)
        report();

    // a refused call has asked for this token early; the answer to the pre-registration will ask again
    if (!_accountInfoResult)
        return;
    if (IsRegistered())
        return CompleteRegistration(false, true);

    _tokenHolder->UpdateAuthorizationState(AuthorizationState::RegistrationInProgress);
    OnRegistrationContinue.Raise(AccountInfoResult(*_accountInfoResult));
}

void HttpAuthorizationHandler::OnAccountInfo(const AccountInfoResponse& response)
{
    auto* request = response.Request.get();
    if (As<AccountMetaDataUpdateRequest>(request))
        return;
    if (!As<PreRegisterByGuidRequest>(request) && !As<FinishRegisterRequest>(request) &&
        !As<AccountInfoRequest>(request))
        throw OutOfRangeError("No such request is answered with an account.", "Request");

    _accountInfoResult = response.Result;
    if (As<PreRegisterByGuidRequest>(request))
    {
        _tokenHolder->UpdateAuthorizationState(AuthorizationState::RegistrationInProgress);
        Authorize();
        OnRegistrationStarted.Raise();
    }
    else if (IsRegistered())
        CompleteRegistration(As<FinishRegisterRequest>(request), false);
}

void HttpAuthorizationHandler::CompleteRegistration(bool isNew, bool hasNewToken)
{
    const auto self = Handle();

    // With a renewed token listeners ask again for what was refused.
    if (hasNewToken && _tokenHolder->CurrentAuthorizationState() == AuthorizationState::RegistrationCompleted)
        _tokenHolder->RaiseAuthorized();
    else
        _tokenHolder->UpdateAuthorizationState(AuthorizationState::RegistrationCompleted);

    // a copy: any listener may destroy this handler
    if (self.Find())
        OnRegistrationCompleted.Raise(AccountInfoResult(*_accountInfoResult), isNew);
}

bool HttpAuthorizationHandler::IsRegistered() const
{
    return _accountInfoResult->RegisterStatus == Mechanic::Matching::Model::RegisterStatus::Completed;
}

}
