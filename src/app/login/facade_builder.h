#pragma once

#include "app/login/i_facade_builder.h"
#include "config/ab/ab_testing_context.h"
#include "engine/base/disposable.h"
#include "engine/base/guid.h"
#include "engine/loop/delayed_call.h"

namespace Api::Protocol::Message::HttpResponse::Models
{
struct AccountInfoResult;
}

namespace Lib::Net
{
class IClientResource;
}

namespace App::Settings
{
struct RegisterPlayerData;
}

namespace Mechanic::Reconnect::Impl::Client
{
class ReconnectMechanic;
}

namespace App::Client
{

class LoginChain;

// Logs in, from the moment it is made, and makes every facade of one run of the client. It tells the meta facade where
// the account leads: to the choice of a class, the tutorial or the menus.
class FacadeBuilder final : public IFacadeBuilder, public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    FacadeBuilder(Lib::Engine::Guid playerGuid, App::NetworkHolder& network,
                  Shared::ABTesting::ABTestingContext& abContext);
    ~FacadeBuilder() override;

    FacadePtr CreateMetaFacade(FinishData finishData, bool startBattleOnLoad) override;
    FacadePtr CreateNewMetaFacade(const std::string& serverIp, std::uint32_t port, FinishData finishData) override;
    FacadePtr CreateBattleFacade(const Settings::IpEndpoint& server, std::string battleId, std::string battleSceneName,
                                 std::int32_t teamSize) override;
    // the same for a server that is reached in another way
    FacadePtr CreateBattleFacade(std::shared_ptr<Lib::Net::IClientResource> server, std::string battleSceneName,
                                 std::int32_t teamSize);
    App::NetworkHolder& NetworkHolder() const override { return _network; }
    ConnectionContext GetConnectionContext() const override { return _metaClientFactory.GetCurrentConnectionContext(); }

    void Dispose() override;

private:
    using Account = Api::Protocol::Message::HttpResponse::Models::AccountInfoResult;

    void LogIn(Lib::Engine::Guid playerGuid, const std::string& address, std::uint32_t port);
    void OnRegistrationContinue(const Account& account);
    void FinishRegistration(const Settings::RegisterPlayerData& player);
    void OnRegistrationCompleted(const Account& account, bool isNew);
    void SetAccountContext(const Account& account);
    void EnableFlags(const std::vector<std::string>& flags);
    void BePatient();
    void TellOfFailedLogin();

    App::NetworkHolder& _network;
    Shared::ABTesting::ABTestingContext& _abContext;
    const std::unique_ptr<Mechanic::Reconnect::Impl::Client::ReconnectMechanic> _reconnectMechanic;
    Api::Protocol::Http::MetaClientFactory _metaClientFactory;
    std::unique_ptr<LoginChain> _login;
    Lib::Engine::Guid _profileGuid;
    std::vector<std::string> _accountFlags;
    Lib::Engine::Subscription _registration;
    Lib::Engine::DelayedCall _patience; // with the latest login
};

}
