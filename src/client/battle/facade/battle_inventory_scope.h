#pragma once

#include "app/scenes/scene_scope.h"
#include "battle/foundation/model/battle_inventory_data.h"
#include "battle/foundation/replication/player_battle_handler.h"

namespace App::Client::Battle::State
{

struct BattleInventoryState
{
    // none before the first
    std::optional<Mechanic::Battle::BattleInventoryData> BattleInventoryData;
};

}

namespace App::Client::Battle
{

// What the player's fighter carries.
class BattleInventoryScope final : public Lib::Scene::SceneScope<State::BattleInventoryState>,
                                   public Mechanic::Battle::IPlayerBattleHandler
{
public:
    void HandleInventory(const Mechanic::Battle::BattleInventoryData& inventory) override
    {
        State().BattleInventoryData = inventory;
        FireState();
    }

    void HandleSnapshot(Payload, std::int32_t) override {}
    void HandleNewSchemas(Payload) override {}
    void HandleImportantEvents(Payload) override {}
    void HandleReliableEvents(Payload, std::int32_t) override {}
    void HandleBattleState(Mechanic::Battle::PlayerBattleState) override {}
    void HandleDeploySettings(const Mechanic::Deploy::Model::DeploySettings&) override {}
    void HandleBattleSettings(const Mechanic::Battle::Model::BattleSettings&) override {}
    void HandlePlayerInfoMapping(const Lib::Engine::Map<Mechanic::Battle::Impl::Shared::Component::Identity,
                                                        Mechanic::Battle::Impl::Server::BattlePlayerInfo>&) override
    {}
    void HandleBattleResult(const Mechanic::Battle::Model::BattlePlayerFinishData&) override {}
    void HandleIdentityFabricEvent(std::uint32_t) override {}
    void OnReconnect() override {}
    void HandleNotification(const Api::Protocol::Message::Events::INotificationEvent&) override {}
};

}
