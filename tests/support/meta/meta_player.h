#pragma once

#include "engine/loop/own_fibers.h"
#include "net/meta/http/i_http_request_dispatcher.h"
#include "net/meta/login/http_authorization_handler.h"
#include "tests/support/meta/meta_services.h"

namespace Mechanic::Meta::Testing
{

// Notes every request in the record, and can answer some in the server's place.
class WatchedDispatcher final : public Lib::Net::Http::IHttpRequestDispatcher, public Lib::Engine::Receiver
{
public:
    WatchedDispatcher(std::unique_ptr<IHttpRequestDispatcher> real, RecordedHost& host);

    // The next request of this class, as "CurrencyRequest", doesn't leave: it gets this answer in the next frame.
    void Forge(std::string requestClass, std::int32_t status, std::string body, bool wasResent = false);

    bool Send(std::shared_ptr<const Lib::Net::Http::HttpRequestBase> request, const std::string& token) override;
    bool IsBusy() const override { return _unanswered > 0; }
    void Dispose() override { _real->Dispose(); }

private:
    using Request = std::shared_ptr<const Lib::Net::Http::HttpRequestBase>;

    struct Forgery
    {
        std::int32_t Status;
        std::string Body;
        bool WasResent;
    };

    Lib::Engine::Fiber AnswerLater(Request request, Forgery forgery);
    void Deliver(const Request& request, const std::shared_ptr<const Response>& response);

    std::unique_ptr<IHttpRequestDispatcher> _real;
    RecordedHost& _host;
    std::multimap<std::string, Forgery> _forgeries;
    int _unanswered = 0;
    Lib::Engine::OwnFibers _fibers;
};

// A client without screens: its way to the meta server, its login, and its services.
class MetaPlayer : public Lib::Engine::Receiver
{
public:
    // at the meta server of the settings
    MetaPlayer();

    // lets the settings name a server on this machine
    static void UseLocalServer(std::uint16_t port);

    RecordedHost Host;
    const std::shared_ptr<Lib::Net::Http::AuthorizationTokenHolder> Tokens;
    WatchedDispatcher* Dispatcher = nullptr;
    std::shared_ptr<Api::IHttpClient> Client;
    Lib::Net::Channel::ChannelClientProvider Channels{Tokens};
    std::unique_ptr<MetaServices> Services; // none before StartServices

    // In place of those before. Like the game's, the first ones may come before the login.
    void StartServices();

    // A new account registers with this name and class.
    void StartLogin(Lib::Engine::Guid device, std::string name = "Ann", std::string startClass = "melee");
    bool IsLoggedIn() const;

    // every request has its answer
    bool IsIdle() const { return !Dispatcher->IsBusy(); }

private:
    void Register(const Models::AccountInfoResult&);
    void EnableFlags(const Models::AccountInfoResult& account, bool);

    std::unique_ptr<Lib::Net::Http::HttpAuthorizationHandler> _login;
    std::string _name, _startClass;
};

}
