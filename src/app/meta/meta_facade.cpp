#include "app/meta/meta_facade.h"

#include "app/client/client_app.h"
#include "app/login/login_notice.h"
#include "app/meta/loot_box_tracker.h"
#include "app/meta/meta_routes.h"
#include "app/meta/meta_services.h"
#include "app/meta/route_after_loading.h"
#include "config/app_settings/app_settings.h"
#include "core/logging/debug_logger.h"
#include "engine/base/type_name.h"
#include "meta/ads/ads_manager.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

#include <fmt/ranges.h>

namespace App::Client::Meta
{

using namespace Lib::Engine;
using App::Settings::AppSettings;
using Mechanic::Meta::StateProperty;

MetaFacade::MetaFacade(IFacadeBuilder& facadeBuilder, Connection connection, Mechanic::Meta::IMetaHost& host,
                       IFacadeBuilder::FinishData finishData, bool startBattleOnLoad)
    : Router(std::make_shared<Routes::MetaMainRoute>(false)),
      _facadeBuilder(facadeBuilder),
      _connection(std::move(connection)),
      _host(host),
      _services(std::make_unique<MetaServices>(*_connection.Client, *_connection.Channels, host))
{
    HearCommands();
    OfferStates();
    AwaitStates();
    // none can come while a newcomer chooses his class, and he may take his time
    AddTo(_connection.Client->OnAuthorized.Add({this, &MetaFacade::OnLogin}), _unsubscriber);

    Router.GoTo(std::make_shared<Routes::MetaLoadingRoute>(finishData ? std::optional(*finishData) : std::nullopt,
                                                           startBattleOnLoad));
}

MetaFacade::~MetaFacade() { Dispose(); }

void MetaFacade::Dispose()
{
    if (std::exchange(_isDisposed, true))
        return;

    _lootBoxTracker.reset();
    _unsubscriber.UnsubscribeAll();
    _readinessTimer.Cancel();
    _services->Dispose();
}

MetaFacade& MetaFacade::Current() { return ClientApp::Instance().GetFacade<MetaFacade>(); }

MetaFacade* MetaFacade::Find()
{
    return ClientApp::InstanceExists() ? ClientApp::Instance().FindFacade<MetaFacade>() : nullptr;
}

// -- commands of the screens

// Every such subscription ends with the facade, so its handler may keep `this`.
template <class TMessage>
void MetaFacade::On(std::function<void(const TMessage&)> handler)
{
    AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<TMessage>(std::move(handler)), _unsubscriber);
}

void MetaFacade::HearCommands()
{
    using namespace Mechanic::Matching::Messages;
    using namespace Mechanic::Store::Impl::Client;

    On<TransitionMessage>([this](auto& battle) {
        HandleTransition(battle.ServerIp, battle.ServerPort, battle.BattleId, battle.SquadCapacity);
    });

    On<PurchaseAllLootBoxesMessage>([this](auto& message) { _services->PurchaseAllLootBoxes(Deref(message.League)); });
    On<OfferExpiredMessage>([this](auto& message) { _services->StoreStates.UpdateOfferStatus(message.OfferId); });

    // Some networks let no websocket through.
    On<Lib::Net::Channel::OutboxWaitsMessage>(
        [this](auto&) { _host.ShowMessage("{{message.popup.no_socket.title}}", "{{message.popup.no_socket.text}}"); });
    On<Mechanic::Chat::ChatRefusedMessage>([this](auto&) { _host.ShowMessage("{{chat.title}}", "{{chat.refused}}"); });
}

void MetaFacade::ShowRewards(std::shared_ptr<Routes::MetaReceiveRewardRoute> rewards)
{
    // none before the scene is there
    if (_lootBoxTracker)
        _lootBoxTracker->Show(std::move(rewards));
    else
        Router.GoTo(std::move(rewards));
}

bool MetaFacade::MayLeadToRewards() const { return _lootBoxTracker && _lootBoxTracker->MayLeadOn(); }

// -- states

template <class TState>
void MetaFacade::Offer(const StateProperty<TState>& state)
{
    _statePropertyProvider.AddStateProperty<TState>(state);
}

template <class TState>
void MetaFacade::Require(const StateProperty<TState>& state)
{
    Offer(state);
    const auto name = _missingStates.emplace_back(ShortTypeName(typeid(TState)));
    _unsubscriber.Add(state.Follow([this, name](auto&) { OnStateArrived(name); }));
}

void MetaFacade::OfferStates()
{
    auto& services = *_services;
    Require(services.Profile.StateProperty());
    Require(services.InventoryScope.StateProperty());
    Require(services.CurrencyScope.StateProperty());
    Offer(services.StoreStates.OffersState());
    Offer(services.StoreStates.StoreState());
    Require(services.Leagues.State());
    Offer(services.Matching.StateProperty());
    Require(services.BattlePass.State());
    Require(services.Leaderboard.State());
    Offer(services.Sockets.FriendsState());
    Offer(services.Sockets.SquadState());
    _unsubscriber.Add(services.Sockets.SquadState().Follow([this](auto& squad) {
        if (squad)
            _services->Matching.ForgetQueue();
    }));
    Offer(services.Sockets.AdsMegacrateState());
    Require(services.MicroLeague.State());
    Offer(services.Requests.Orders());

    _statePropertyProvider.AddObservable<States::SquadEvent>(services.Sockets.SquadEvents())
        .AddObservable<States::SquadError>(services.Sockets.SquadErrors())
        .AddObservable<Mechanic::Chat::ChatMessageEvent>(services.Sockets.ChatMessageEvents())
        .AddObservable<Mechanic::Chat::ChatMessageEventWithHistory>(services.Sockets.ChatMessageEventsWithHistory())
        .AddObservable<Mechanic::Ads::Client::AppLovinRewardedAdEvent>(_connection.Ads->RewardedAdEvents());
}

void MetaFacade::OnStateArrived(const std::string& name)
{
    if (!std::erase(_missingStates, name))
        return;
    if (_missingStates.empty())
        _isReady.SetValue(true);
    else
        AwaitStates(); // on a slow line they take their time
}

void MetaFacade::OnLogin()
{
    _hasLoggedIn = true;
    AwaitStates();
}

void MetaFacade::AwaitStates()
{
    _readinessTimer.AfterRealTime(REQUIRED_STATES_TIMEOUT, {this, &MetaFacade::ReportMissingStates});
}

void MetaFacade::ReportMissingStates()
{
    if (_isReady.Value() || IsRegistering())
        return;

    Logging::DebugLogger::LogError("MetaFacade",
                                   Format("Some required states are still missing after {0}s: {1}",
                                          REQUIRED_STATES_TIMEOUT, fmt::to_string(fmt::join(_missingStates, ","))));
    // before that the login tells of its own troubles
    if (_connection.Client->IsAuthorized())
        OfferNewLogin(_facadeBuilder.GetConnectionContext());
}

Lib::Scene::ASceneScope* MetaFacade::FindScope(const std::type_info& state)
{
    if (state == typeid(States::InventoryState))
        return &_services->InventoryScope;
    if (state == typeid(States::CurrencyState))
        return &_services->CurrencyScope;
    throw ArgumentError("Scope for state type " + ShortTypeName(state) + " does not exist.");
}

Mechanic::Profile::Model::IPrivateMetaDataHolder& MetaFacade::PrivateMetaDataHolder() const
{
    return _services->PrivateMetaData;
}

Mechanic::BattlePass::BattlePassService& MetaFacade::BattlePassService() const { return _services->BattlePass; }
Mechanic::MicroLeague::MicroLeagueService& MetaFacade::MicroLeagueService() const { return _services->MicroLeague; }
bool MetaFacade::IsPlayerStoreInitialized() const { return _services->Store.IsInitialized(); }
bool MetaFacade::IsUpdatingSquadStatus() const { return _services->Sockets.IsUpdatingSquadStatus(); }

// -- the way in

std::string_view MetaFacade::SceneName() const { return AppSettings::SCENE_NAME_META; }

bool MetaFacade::IsRegistering() const
{
    return _connection.Client->CurrentAuthorizationState() ==
           Lib::Net::Http::AuthorizationState::RegistrationInProgress;
}

bool MetaFacade::CanHideLoading() const { return IsRegistering() || _isReady.Value(); }

// With a new token each service has asked by itself, or will.
void MetaFacade::OnSceneLoaded()
{
    _lootBoxTracker = std::make_unique<Views::MetaLootBox::LootBoxTracker>(*this);
    if (_connection.Client->IsAuthorized() && !_hasLoggedIn)
        _services->Invalidate();
}

void MetaFacade::OnStateLoaded()
{
    const auto loading = std::dynamic_pointer_cast<Routes::MetaLoadingRoute>(Router.CurrentRoute().Value());
    if (!loading)
        return;

    if (auto next = Routes::RouteAfterLoading(*loading, _host.Features().MatchResultProgressEnabled()))
        Router.GoTo(std::move(next));
    else
        Router.GoToDefault({});
    Router.ResetHistory();
}

// -- the ways out

void MetaFacade::HandleTransition(const std::string& serverIp, std::uint32_t serverPort, const std::string& battleId,
                                  std::int32_t teamSize)
{
    if (!std::in_range<std::uint16_t>(serverPort))
        throw OutOfRangeError(Format("A battle server cannot have the port {0}.", serverPort), "serverPort");

    GoToBattle(battleId, {{serverIp, static_cast<std::uint16_t>(serverPort)},
                          battleId,
                          std::string(AppSettings::GetBattleMapSceneName()),
                          teamSize});
}

void MetaFacade::HandleTutorialTransition()
{
    GoToBattle("tutorial", {{"127.0.0.1", static_cast<std::uint16_t>(AppSettings::GetTutorialServerPort())},
                            AppSettings::TutorialServerKey,
                            std::string(AppSettings::GetTutorialSceneName()),
                            1});
}

void MetaFacade::GoToBattle(const std::string& name, FoundBattle battle)
{
    if (auto* statistics = Statistics::Client::ClientStatisticsInitializer::FindFacade())
        statistics->BattleStarted(name);

    _foundBattle = std::move(battle);
    EnterFoundBattle();
}

void MetaFacade::OnResolved() { EnterFoundBattle(); }

// A battle facade connects when it is made, so none is made before somebody takes it.
void MetaFacade::EnterFoundBattle()
{
    if (!_foundBattle || Transitioned.Count() == 0)
        return;

    // the way there may take longer than the states that he leaves behind
    _readinessTimer.Cancel();
    const auto battle = *std::exchange(_foundBattle, {});
    Transitioned.Raise(_facadeBuilder.CreateBattleFacade(battle.Server, battle.Id, battle.SceneName, battle.TeamSize));
}

void MetaFacade::SwitchToNewMeta(const std::string& serverIp, std::uint32_t port)
{
    if (Transitioned.Count() == 0)
        return;

    // the result of a match that he hasn't seen yet
    const auto loading = std::dynamic_pointer_cast<Routes::MetaLoadingRoute>(Router.CurrentRoute().Value());
    const auto* battle = loading && loading->BattleFinishData ? &*loading->BattleFinishData : nullptr;
    Transitioned.Raise(_facadeBuilder.CreateNewMetaFacade(
        serverIp, port, battle ? std::make_shared<Routes::BattlePlayerFinishData>(*battle) : nullptr));
}

void MetaFacade::ReconnectToMeta()
{
    const auto context = _facadeBuilder.GetConnectionContext();
    SwitchToNewMeta(context.Address, context.Port);
}

std::string MetaFacade::GetCurrentServerName() const
{
    const auto context = _facadeBuilder.GetConnectionContext();
    return Format("{0} ({1}:{2})", context.Label, context.Address, context.Port);
}

}
