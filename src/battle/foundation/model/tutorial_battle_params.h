#pragma once

#include "battle/foundation/model/i_battle_params.h"

namespace Mechanic::Battle::Model
{

// The first battle of a new player, which runs in the client itself. He plays the class that he chose on this device,
// or what the tutorial gives to those who haven't chosen.
class TutorialBattleParams final : public IBattleParams
{
public:
    TutorialBattleParams(std::string id, std::vector<std::string> flags);

    bool IsValid() const override { return true; }
    float TimeToAutoDeploy() const override { return 0; }

    const Impl::Shared::Configs::GameModeConfig& GetGameMode() const override;
    const Impl::Shared::Configs::ScenarioConfig& GetScenario() const override;
    const Impl::Shared::Configs::DeathZoneConfig& GetDeathZoneConfig() const override;

    std::int32_t GetAverageLeaguePoints() const override { return 0; }
    float GetAverageMmr() const override { return 0; }

    // Nothing of the record is used.
    void AddPlayerData(const Lib::Engine::Guid& playerId,
                       const Api::Protocol::Message::HttpResponse::Models::PlayerData& player) override;
    PlayerBattleParams CreateTutorialPlayer() const;

    std::int32_t GetBotsAmount() const override { return 0; }
    std::int32_t GetSquadCapacity() const override { return 1; }

private:
    const Impl::Shared::Configs::GameConfig& _gameConfig;
    const Impl::Shared::Configs::TutorialConfig& _tutorialConfig;
};

}
