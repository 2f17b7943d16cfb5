/*
 * Holds a client's battle together from loading to the return to meta. It builds the battle and
 * reconnect entrypoints over its scopes and hands out those scopes by state type. Every way out
 * leads through TransitionToMeta, which keeps the request until Transitioned has a listener;
 * OnResolved then raises it once, with a new meta facade.
 */
#include "client/battle/facade/battle_facade.h"

#include "app/client/client_app.h"
#include "app/login/i_facade_builder.h"
#include "app/meta/client_meta_host.h"
#include "app/meta/meta_scopes.h"
#include "battle/match/ground/world_positions.h"
#include "config/app_settings/app_settings.h"
#include "engine/loop/clock.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace App::Client::Battle
{

using Lib::Engine::Clock;

// Members are built in the order of their declaration in the class, not of this list. The
// entrypoints take pointers to the scopes, and _playerReconnect one to _playerBattle, so those
// must be declared earlier.
BattleFacade::BattleFacade(const BattleMechanic& battleMechanic, ReconnectMechanic& reconnectMechanic,
                           IFacadeBuilder& facadeBuilder, std::shared_ptr<Api::IClient> client,
                           std::string battleSceneName, std::int32_t teamSize)
    : _facadeBuilder(facadeBuilder),
      _client(std::move(client)),
      _mapSceneName(std::move(battleSceneName)),
      _teamSize(teamSize),
      _battleLoadStart(Clock::RealNow()),
      _worldPositionManager(std::make_shared<WorldPositions>()),
      _inventoryScope(std::make_unique<Meta::Scopes::InventoryScope>()),
      _battleScope(*this),
      _playerBattle(battleMechanic.GetPlayerEntrypoint({&_battleScope, &_battleInventoryScope})),
      _playerReconnect(reconnectMechanic.GetPlayerEntrypoint({&_reconnectScope, _playerBattle.get()})),
      _abandonment(reconnectMechanic.OnAbandoned.Add({this, &BattleFacade::OnConnectionLost}))
{
    // the map's markers will register here
    WorldPositions::Current = _worldPositionManager;
}

// The subscription calls into this object and must not outlive it, even if Dispose was never
// called.
BattleFacade::~BattleFacade() { _abandonment.Dispose(); }

BattleFacade* BattleFacade::Find()
{
    return ClientApp::InstanceExists() ? ClientApp::Instance().FindFacade<BattleFacade>() : nullptr;
}

Lib::Scene::ASceneScope* BattleFacade::FindScope(const std::type_info& state)
{
    // Matches the exact type, so a state derived from one of these isn't found and gives null.
    if (state == typeid(State::BattleViewState))
        return &_battleScope;
    if (state == typeid(Shared::Scopes::ReconnectState))
        return &_reconnectScope;
    if (state == typeid(State::BattleInventoryState))
        return &_battleInventoryScope;
    if (state == typeid(Meta::States::InventoryState))
        return _inventoryScope.get();
    return nullptr;
}

bool BattleFacade::IsTutorial() const { return _mapSceneName == Settings::AppSettings::SCENE_NAME_TUTORIAL_MAP; }

float BattleFacade::BattleLoadDurationSeconds() const
{
    // Subtracted before narrowing to float, so only the small difference is rounded.
    return static_cast<float>(Clock::RealNow() - _battleLoadStart);
}

void BattleFacade::SelectStartPosition(std::int32_t pointId)
{
    _playerBattle->SelectStartPosition(pointId);
    _playerBattle->GetDeploySettings();
}

void BattleFacade::TransitionToMeta(bool startBattleOnLoad)
{
    if (auto* statistics = Statistics::Client::ClientStatisticsInitializer::FindFacade())
        statistics->FinishedBattle();

    // False is a request as well, to leave without a new battle; only an empty optional means that
    // there is none. A later call replaces a request still kept.
    _keptTransition = startBattleOnLoad;
    if (Transitioned.Count() > 0)
        OnResolved();
}

void BattleFacade::OnResolved()
{
    // Emptied before the event is raised, so a listener that leads back here can't raise it twice.
    if (auto startBattleOnLoad = std::exchange(_keptTransition, std::nullopt))
        Transitioned.Raise(_facadeBuilder.CreateMetaFacade(_battleScope.State().BattleFinishData, *startBattleOnLoad));
}

void BattleFacade::DisposeConnection()
{
    // Ended first, so that closing the connection below can't come back as OnConnectionLost.
    _abandonment.Dispose();
    _playerReconnect->Dispose();
    _client->Disconnect(false);
}

void BattleFacade::OnConnectionLost()
{
    // A squad has no "Battle" to press: who had got there is led back.
    if (IsTeamMode() && !_battleScope.State().BattleSettings.IsEmpty())
        Meta::ClientMetaHost::Instance().LastBattle.clear();
    // Comes last, because it may create the meta facade at once, and LastBattle is settled by
    // then.
    Abandon();
}

void BattleFacade::Abandon()
{
    DisposeConnection();
    TransitionToMeta(false);
}

void BattleFacade::Dispose()
{
    // The object itself lives on, so the pointer that _playerReconnect holds stays valid while
    // that is disposed next.
    _playerBattle->Dispose();
    DisposeConnection();
}

}
