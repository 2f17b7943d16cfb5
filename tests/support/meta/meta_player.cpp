#include "tests/support/meta/meta_player.h"

#include "config/ab/ab_config_context.h"
#include "config/app_settings/app_settings.h"
#include "engine/assets/catalogue.h"
#include "engine/base/process.h"
#include "engine/loop/waits.h"
#include "engine_support/localization/localization_config.h"
#include "engine_support/localization/localization_manager.h"
#include "net/meta/http/http_client.h"
#include "net/meta/http/response_reading.h"
#include "net/meta/login/token_data.h"
#include "net/meta/offline/meta_client_factory.h"

namespace Mechanic::Meta::Testing
{

using namespace Lib::Engine;
using namespace Lib::Net::Http;

WatchedDispatcher::WatchedDispatcher(std::unique_ptr<IHttpRequestDispatcher> real, RecordedHost& host)
    : _real(std::move(real)),
      _host(host)
{
    _real->OnResponseReceived.Add({this, &WatchedDispatcher::Deliver});
}

void WatchedDispatcher::Forge(std::string requestClass, std::int32_t status, std::string body, bool wasResent)
{
    _forgeries.insert({std::move(requestClass), {status, std::move(body), wasResent}});
}

bool WatchedDispatcher::Send(Request request, const std::string& token)
{
    const std::string name(TypeOf(*request).Name);
    _host.Record("request " + name);

    if (auto forgery = _forgeries.lower_bound(name); forgery != _forgeries.end() && forgery->first == name)
        StartFiber(_fibers, AnswerLater(std::move(request), _forgeries.extract(forgery).mapped()));
    else if (!_real->Send(std::move(request), token))
        return false;

    ++_unanswered;
    return true;
}

Fiber WatchedDispatcher::AnswerLater(Request request, Forgery forgery)
{
    co_await NextFrame();
    const auto answer = ReadResponse(request, forgery.Status, forgery.Body);
    answer->WasResent = forgery.WasResent;
    Deliver(request, answer);
}

void WatchedDispatcher::Deliver(const Request& request, const std::shared_ptr<const Response>& response)
{
    --_unanswered;
    OnResponseReceived.Raise(request, response);
}

void MetaPlayer::UseLocalServer(std::uint16_t port)
{
    std::string words[] = {"player", "--metaIp", "127.0.0.1", "--metaPort", std::to_string(port)};
    char* arguments[std::size(words)];
    std::ranges::transform(words, arguments, [](auto& word) { return word.data(); });
    SetArguments(std::size(words), arguments);
}

// for the texts of notifications
static void LoadLanguages()
{
    auto& localization = Lib::Localization::LocalizationManager::Instance();
    if (localization.IsReady())
        return;

    auto languages = Catalogue::Load<Lib::Localization::LocalizationConfig>("LocalizationConfig");
    languages.WaitForCompletion();
    localization.SetConfig(*languages.Result());
}

MetaPlayer::MetaPlayer() : Tokens(std::make_shared<AuthorizationTokenHolder>())
{
    const auto server = App::Settings::AppSettings::GetMetaServerCredentials();
    auto dispatcher = std::make_unique<WatchedDispatcher>(
        Api::Protocol::Http::MetaClientFactory::CreateDispatcherBySettings(server.Address, server.Port), Host);
    Dispatcher = dispatcher.get();
    Client = std::make_shared<Api::HttpClient>(std::move(dispatcher), Tokens);
    Channels.WarmUpChannelClient();
}

void MetaPlayer::StartServices()
{
    LoadLanguages();
    Services = nullptr;
    Services = std::make_unique<MetaServices>(*Client, Channels, Host);
    if (IsLoggedIn())
        Services->Invalidate();
}

void MetaPlayer::StartLogin(Guid device, std::string name, std::string startClass)
{
    _name = std::move(name);
    _startClass = std::move(startClass);

    TokenData::Clear();
    _login = std::make_unique<HttpAuthorizationHandler>(device, Client, Tokens, std::nullopt);
    _login->OnRegistrationContinue.Add({this, &MetaPlayer::Register});
    _login->OnRegistrationCompleted.Add({this, &MetaPlayer::EnableFlags});
    _login->Initialize();
}

bool MetaPlayer::IsLoggedIn() const
{
    return _login && Client->CurrentAuthorizationState() == AuthorizationState::RegistrationCompleted;
}

void MetaPlayer::Register(const Models::AccountInfoResult&)
{
    Host.Record("registers as " + _name);
    _login->FinishRegister(_name, Profile::Model::CharacterProfile::Empty().PlayerType, _startClass);
}

void MetaPlayer::EnableFlags(const Models::AccountInfoResult& account, bool)
{
    Host.Flags.SetFlags(account.Flags);
    ABConfigContext::SetClientFlags(account.Flags);
}

}
