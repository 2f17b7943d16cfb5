#pragma once

#include "app/login/i_facade_builder.h"
#include "app/meta/state_property_provider.h"
#include "app/scenes/i_scene_facade.h"
#include "config/meta/league_config.h"
#include "core/bus/unsubscriber.h"
#include "engine/loop/delayed_call.h"
#include "meta/store/offer.h"
#include "ui/routing/ui_router.h"

namespace Api
{
class IHttpClient;
}

namespace Lib::Net::Channel
{
class ChannelClientProvider;
}

namespace Mechanic::Ads::Client
{
class AppLovinAdsManager;
}

namespace Mechanic::BattlePass
{
class BattlePassService;
}

namespace Mechanic::Meta
{
class IMetaHost;
}

namespace Mechanic::MicroLeague
{
class MicroLeagueService;
}

namespace Mechanic::Profile::Model
{
class IPrivateMetaDataHolder;
}

namespace App::Client::Meta::Routes
{
struct MetaReceiveRewardRoute;
}

namespace App::Client::Meta::Views::MetaLootBox
{
class LootBoxTracker;
}

namespace App::Client::Meta
{

struct MetaServices;

// One stay in the menus: owns the meta services and the router of the screens, offers the states that those draw, and
// leads into a battle.
//
// - It exists before its scene does, and at the first start before the login has ended.
// - It is ready when each of the states without which no screen can be drawn has been published anew.
// - A battle that is found before the scene is there waits for OnResolved.
class MetaFacade final : public Lib::Scene::ISceneFacade, public Lib::Engine::Receiver
{
public:
    // real seconds
    static constexpr int REQUIRED_STATES_TIMEOUT = 20;

    // The builder's, which drops them for a new login while the old facade still stands.
    struct Connection
    {
        std::shared_ptr<Api::IHttpClient> Client;
        std::shared_ptr<Lib::Net::Channel::ChannelClientProvider> Channels; // warmed up
        std::shared_ptr<Mechanic::Ads::Client::AppLovinAdsManager> Ads;
    };

    Lib::Engine::UI::Routing::UIRouter Router;

    MetaFacade(IFacadeBuilder& facadeBuilder, Connection connection, Mechanic::Meta::IMetaHost& host,
               IFacadeBuilder::FinishData finishData, bool startBattleOnLoad);
    ~MetaFacade() override;

    // The client's pending one, else its current one. Without one: a CastError, or none.
    static MetaFacade& Current();
    static MetaFacade* Find();

    // T is a record of meta/states/, or MicroLeagueState.
    template <class T>
    const Mechanic::Meta::StateProperty<T>& GetStateProperty() const
    {
        return _statePropertyProvider.GetProperty<T>();
    }

    // T is SquadEvent, SquadError, ChatMessageEvent, ChatMessageEventWithHistory or AppLovinRewardedAdEvent.
    template <class T>
    const Observable<T>& GetObservable() const
    {
        return _statePropertyProvider.GetObservable<T>();
    }

    const Lib::Basis::IReadOnlyReactiveProperty<bool>& IsReady() const { return _isReady; }

    Mechanic::Profile::Model::IPrivateMetaDataHolder& PrivateMetaDataHolder() const;
    Mechanic::BattlePass::BattlePassService& BattlePassService() const;
    Mechanic::MicroLeague::MicroLeagueService& MicroLeagueService() const;

    bool IsPlayerStoreInitialized() const;
    bool IsUpdatingSquadStatus() const; // he has just said whether he is ready

    // On the screen of rewards, when those before them have been seen.
    void ShowRewards(std::shared_ptr<Routes::MetaReceiveRewardRoute> rewards);
    bool MayLeadToRewards() const; // in the next frame

    // The account is known: leaves the loading route, if that is still the current one.
    void OnStateLoaded();

    void HandleTransition(const std::string& serverIp, std::uint32_t serverPort, const std::string& battleId,
                          std::int32_t teamSize);
    void HandleTutorialTransition();

    // Both log in anew, and do nothing while scenes are being switched.
    void SwitchToNewMeta(const std::string& serverIp, std::uint32_t port);
    void ReconnectToMeta();

    std::string GetCurrentServerName() const;

    std::string_view SceneName() const override;
    std::vector<std::string> GetSceneLoadQueue() const override { return {std::string(SceneName())}; }
    bool CanHideLoading() const override;
    void OnSceneLoaded() override;
    void OnResolved() override;
    void Dispose() override;

private:
    struct FoundBattle
    {
        Settings::IpEndpoint Server;
        std::string Id;
        std::string SceneName;
        std::int32_t TeamSize;
    };

    Lib::Scene::ASceneScope* FindScope(const std::type_info& state) override;

    template <class TMessage>
    void On(std::function<void(const TMessage&)> handler);
    void HearCommands();

    template <class TState>
    void Offer(const Mechanic::Meta::StateProperty<TState>& state);
    template <class TState>
    void Require(const Mechanic::Meta::StateProperty<TState>& state);
    void OfferStates();
    void OnStateArrived(const std::string& name);
    void OnLogin();
    void AwaitStates();
    void ReportMissingStates();
    bool IsRegistering() const;

    void GoToBattle(const std::string& name, FoundBattle battle);
    void EnterFoundBattle();

    IFacadeBuilder& _facadeBuilder;
    const Connection _connection;
    Mechanic::Meta::IMetaHost& _host;
    const std::unique_ptr<MetaServices> _services;
    StatePropertyProvider _statePropertyProvider;

    std::vector<std::string> _missingStates;
    Lib::Basis::ReactiveProperty<bool> _isReady;
    Lib::Engine::DelayedCall _readinessTimer;
    std::unique_ptr<Views::MetaLootBox::LootBoxTracker> _lootBoxTracker; // from the scene's loading on

    std::optional<FoundBattle> _foundBattle; // until somebody listens
    bool _isDisposed = false;
    bool _hasLoggedIn = false; // since it was made
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
