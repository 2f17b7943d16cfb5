#pragma once

#include "app/scenes/scene_scope.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "client/battle/facade/battle_view_state.h"
#include "engine/base/disposable.h"

namespace Lib::Engine::ECS
{
class World;
}

namespace App::Client::Battle
{

class BattleFacade;

// Applies what the server says to the client's world and to the state of the screens, and ends the battle.
//
// The world runs from the start, before any scene is there. With the result, or when the scope is disposed, it stops;
// it ends a frame later.
class BattleScope final : public Lib::Scene::SceneScope<State::BattleViewState>,
                          public Mechanic::Battle::IPlayerBattleHandler,
                          public Lib::Engine::Disposable,
                          public Lib::Engine::Receiver
{
public:
    explicit BattleScope(BattleFacade& facade);
    ~BattleScope() override;

    // none once it has stopped
    Lib::Engine::ECS::World* World() const { return _world.get(); }
    bool IsDisposed() const;

    // The own fighter has his view, or never will.
    bool WorldReadyToPlay() const;

    void CheckPlayerDeployed();
    void ShowMatchRewards();

    void HandleSnapshot(Payload payload, std::int32_t frame) override;
    void HandleNewSchemas(Payload payload) override;
    void HandleImportantEvents(Payload payload) override;
    void HandleReliableEvents(Payload payload, std::int32_t frame) override;
    void HandleBattleState(Mechanic::Battle::PlayerBattleState state) override;
    void HandleDeploySettings(const Mechanic::Deploy::Model::DeploySettings& settings) override;
    void HandleBattleSettings(const Mechanic::Battle::Model::BattleSettings& settings) override;
    void HandleInventory(const Mechanic::Battle::BattleInventoryData&) override {}
    void
    HandlePlayerInfoMapping(const Lib::Engine::Map<Mechanic::Battle::Impl::Shared::Component::Identity,
                                                   Mechanic::Battle::Impl::Server::BattlePlayerInfo>& players) override;
    void HandleBattleResult(const Mechanic::Battle::Model::BattlePlayerFinishData& result) override;
    void HandleIdentityFabricEvent(std::uint32_t ownerId) override { _identityFabric.emplace(ownerId); }
    void OnReconnect() override;
    void HandleNotification(const Api::Protocol::Message::Events::INotificationEvent& event) override;

    void Dispose() override;

private:
    // none once the world has stopped
    template <class TSystem>
    TSystem* Running() const;

    void OnSnapshotApplied() { FireState(); }
    void OnIntakeStalled();

    BattleFacade& _facade;
    std::unique_ptr<Lib::Engine::ECS::World> _world;
    Mechanic::Battle::PlayerBattleState _lastBattleState = Mechanic::Battle::PlayerBattleState::Deployment;
    std::optional<Mechanic::Battle::Impl::Shared::Component::IdentityFabric> _identityFabric;
};

}
