#pragma once

#include "battle/foundation/model/i_battle_params.h"

namespace Mechanic::Battle::Model
{

// A battle that the meta server has assigned.
class BattleParameters final : public IBattleParams
{
public:
    // `scenarioId` names the game mode: the scenario follows from the players' league.
    BattleParameters(std::string id, std::string scenarioId, std::int32_t squadCapacity,
                     std::vector<std::string> flags);

    // with one player at least
    bool IsValid() const override { return !Players.IsEmpty(); }
    float TimeToAutoDeploy() const override;

    const Impl::Shared::Configs::GameModeConfig& GetGameMode() const override;
    const Impl::Shared::Configs::ScenarioConfig& GetScenario() const override;
    const Impl::Shared::Configs::DeathZoneConfig& GetDeathZoneConfig() const override;

    std::int32_t GetAverageLeaguePoints() const override;
    float GetAverageMmr() const override;

    void AddPlayerData(const Lib::Engine::Guid& playerId,
                       const Api::Protocol::Message::HttpResponse::Models::PlayerData& player) override;

    std::int32_t GetBotsAmount() const override;
    std::int32_t GetSquadCapacity() const override { return _squadCapacity; }

private:
    const Impl::Shared::Configs::GameConfig& _gameConfig;
    std::string _scenarioId;
    std::int32_t _squadCapacity;
};

}
