#pragma once

#include "app/reconnect/reconnect_scope.h"
#include "app/scenes/i_scene_facade.h"
#include "client/battle/facade/battle_inventory_scope.h"
#include "client/battle/facade/battle_mechanic.h"
#include "client/battle/facade/battle_scope.h"
#include "ui/routing/ui_router.h"

namespace Mechanic::Battle::Impl::Shared
{
class WorldPositionManager;
}

namespace App::Client
{
class IFacadeBuilder;
}

namespace App::Client::Battle
{

// One stay in a battle: its connection, its world and the states of its screens. Views and systems reach the server
// only through it.
class BattleFacade final : public Lib::Scene::ISceneFacade, public Lib::Engine::Receiver
{
public:
    using BattleMechanic = Mechanic::Battle::Impl::Client::BattleMechanic;
    using ReconnectMechanic = Mechanic::Reconnect::Impl::Client::ReconnectMechanic;
    using WorldPositions = Mechanic::Battle::Impl::Shared::WorldPositionManager;

    static constexpr std::string_view SCENE_NAME = "Battle";

    // The client is the reconnect mechanic's connector already. The world runs from now on.
    BattleFacade(const BattleMechanic& battleMechanic, ReconnectMechanic& reconnectMechanic,
                 IFacadeBuilder& facadeBuilder, std::shared_ptr<Api::IClient> client, std::string battleSceneName,
                 std::int32_t teamSize);
    ~BattleFacade() override;

    // the one that the client is loading or showing, or none
    static BattleFacade* Find();

    std::string_view SceneName() const override { return SCENE_NAME; }
    std::vector<std::string> GetSceneLoadQueue() const override { return {_mapSceneName, std::string(SCENE_NAME)}; }
    bool CanHideLoading() const override { return true; }
    void OnSceneLoaded() override { _playerBattle->Invalidate(); }
    void OnResolved() override;
    void Dispose() override;

    bool IsConnected() const { return _client->IsConnected(); }
    bool IsTutorial() const;
    bool HasResult() { return _battleScope.State().BattleFinishData != nullptr; }
    bool IsTeamMode() const { return _teamSize > 1; }
    float BattleLoadDurationSeconds() const;

    Battle::BattleScope& BattleScope() { return _battleScope; }
    Lib::Engine::UI::Routing::UIRouter& Router() { return _router; }
    const std::shared_ptr<WorldPositions>& WorldPositionManager() const { return _worldPositionManager; }

    void ConfirmStartPosition() { _playerBattle->ConfirmStartPosition(); }
    void SelectStartPosition(std::int32_t pointId);
    void GetDeploySettings() { _playerBattle->GetDeploySettings(); }
    void GetBattleSettings() { _playerBattle->GetBattleSettings(); }
    void CollectLoot(std::uint32_t lootId) { _playerBattle->CollectLoot(lootId); }

    void AcceptInput(const Mechanic::Battle::Impl::Shared::Component::Commands::CommandsSnapshot& commandsSnapshot)
    {
        _playerBattle->AcceptInput(commandsSnapshot);
    }

    void AcceptScrollSpectatorRequest(Mechanic::Battle::Impl::Shared::Component::Spectation::ScrollDirection direction)
    {
        _playerBattle->ScrollSpectator(direction);
    }

    // One that comes while the scenes still load is made when they are there.
    void TransitionToMeta(bool startBattleOnLoad);

    // as after a lost connection
    void Reconnect() { _playerReconnect->ThrowDisconnect(); }

    // for good
    void DisposeConnection();

    // There is no battle for this player: back to the menus, without a result.
    void Abandon();

private:
    Lib::Scene::ASceneScope* FindScope(const std::type_info& state) override;
    void OnConnectionLost();

    IFacadeBuilder& _facadeBuilder;
    const std::shared_ptr<Api::IClient> _client;
    const std::string _mapSceneName;
    const std::int32_t _teamSize;
    const double _battleLoadStart;
    std::optional<bool> _keptTransition; // its startBattleOnLoad

    Lib::Engine::UI::Routing::UIRouter _router{nullptr};
    const std::shared_ptr<WorldPositions> _worldPositionManager;
    const std::unique_ptr<Lib::Scene::ASceneScope> _inventoryScope; // of the menus' kind
    BattleInventoryScope _battleInventoryScope;
    Shared::Scopes::ReconnectScope _reconnectScope;
    Battle::BattleScope _battleScope; // builds the world of those above

    const std::unique_ptr<Mechanic::Battle::Impl::Client::PlayerBattle> _playerBattle;
    const std::unique_ptr<Mechanic::Reconnect::Impl::Client::PlayerReconnect> _playerReconnect;
    Lib::Engine::Subscription _abandonment;
};

}
