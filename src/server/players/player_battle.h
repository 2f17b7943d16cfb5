#pragma once

#include "battle/foundation/model/battle_settings.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "net/battle/protocol/deploy_settings.h"
#include "server/players/i_player_battle.h"

#include <optional>
#include <vector>

namespace Mechanic::Battle::Impl::Server
{

class BattleWorld;

// The entry point of one connected player: leads his requests into the battle's world, and remembers what he was
// offered and has chosen there. The battle manager moves it from world to world.
class PlayerBattle final : public IPlayerBattle
{
public:
    PlayerBattle(const Lib::Engine::Guid& player, IPlayerBattleHandler& handler) : _player(player), _handler(handler) {}

    // Also sends him the whole state. It must be removed again before the world ends.
    void UpdateBattle(BattleWorld& battle, std::vector<std::int32_t> startPoints);
    void RemoveBattle();

    bool IsValid() const override;
    void Invalidate() override;
    void AcceptInput(CommandsSnapshot commandsSnapshot) override;
    void ConfirmStartPosition() override;
    void SelectStartPosition(std::int32_t positionId) override;
    void GetDeploySettings() override;
    void GetBattleSettings() override;
    void CollectLoot(std::uint32_t lootId) override;
    void ScrollSpectator(ScrollDirection direction) override;

private:
    Deploy::Model::DeploySettings MakeDeploySettings() const;

    const Lib::Engine::Guid _player;
    IPlayerBattleHandler& _handler;

    BattleWorld* _battle = nullptr;
    std::vector<std::int32_t> _startPositionIds;
    std::int32_t _selectedStartPosition = 0;
    std::optional<Deploy::Model::DeploySettings> _deploySettings;
    std::optional<Model::BattleSettings> _battleSettings;
};

}
