#pragma once

#include "server/managers/a_battle_manager.h"

#include <optional>

namespace Mechanic::Battle::Impl::Server
{

// The manager of the server inside a client. It has one human, that client's player, and no meta server. Any program of
// the machine may connect, but finds no battle. The client loads the map, and a battle ends with the script there.
class TutorialBattleManager final : public ABattleManager
{
public:
    // seconds between two battles
    static constexpr float BATTLE_CREATE_DELAY = 5;

    // Nobody is let in before that.
    void SetPlayer(const Guid& playerId);
    Lib::Engine::EventList<const Guid&> OnPlayerKnown;

    // The account's. There is no battle before them; one that runs keeps its own.
    void SetTutorialFlags(std::vector<std::string> flags);

    void OnUpdate() override;
    void AddPlayerEntrypoint(const Guid& playerId, std::shared_ptr<PlayerBattle> playerEntrypoint,
                             IPlayerBattleHandler& handler) override;

private:
    void FinishDeadBattle() override;
    bool IsReadyToCreateBattle() const override;
    void CreateBattle() override;
    void CheckBattleEndConditions() override;
    std::string_view GetSceneName() const override;
    void SetupPlayerForBattle(const Guid& playerId, PlayerState& state) override;
    void FinishPlayer(const Guid& playerId, bool isDead, const FinishData& finishData, bool isDeveloper,
                      const BattlePassEvents& battlePassEvents) override;

    void MakeParameters();
    void PrepareNextBattle();

    float _timeToCreateNextTutorBattle = 0;
    std::optional<Guid> _playerId;
    std::vector<std::string> _flags;
};

}
