#pragma once

#include "battle/foundation/model/battle_manager_player_state.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "engine/base/event_list.h"
#include "engine/base/ordered_map.h"
#include "server/managers/i_battle_manager.h"

#include <string_view>

namespace Mechanic::Battle::Impl::Server
{

class BattleWorld;
struct BattleStaging;

// A connected player.
struct EntryPointInfo
{
    std::shared_ptr<PlayerBattle> EntryPoint;
    IPlayerBattleHandler* Handler;
};

// Runs one battle after the other: makes its world when parameters and map are there, binds the connected players who
// belong to it, and keeps how far each participant has come. Where battles come from and how they end is the derived
// class's.
//
// Entry points stay from battle to battle. Nothing else does.
class ABattleManager : public IPlayerStateHolder, public IBattleManager
{
public:
    using Guid = Lib::Engine::Guid;
    using PlayerState = Model::BattleManagerPlayerState;
    using FinishData = Model::BattlePlayerFinishData;

    ABattleManager();
    ~ABattleManager() override;

    Lib::Engine::EventList<> OnBattleCreated;

    // for all its worlds; none on a server
    const BattleStaging* Staging = nullptr;

    // once in a frame, after the calls that it has brought
    virtual void OnUpdate();
    // a step of OnUpdate
    void CreateBattleIfReady();
    // The process ends.
    virtual void OnDestroy();

    // none between two
    BattleWorld* CurrentBattle() const { return _currentBattle.get(); }
    // the worlds made so far
    std::uint32_t BattleCounter() const { return _battleCounter; }

    bool IsServerStartupNotified() const override { return true; }
    void RemovePlayerEntrypoint(const Guid& playerId) override;
    const Model::IBattleParams* CurrentBattleParams() const override { return _currentBattleParams.get(); }

    std::vector<Guid> NotFinishedPlayers() const override;
    std::int32_t ActivePlayersCount() const override;
    // So is whom it doesn't know: telemetry leaves developers out.
    bool IsDeveloper(const Guid& playerId) const override;
    bool IsPlayerFinished(const Guid& playerId) const override;
    const FinishData* GetPlayerFinishData(const Guid& playerId) const override;
    std::string GetPlayerFlags(const Guid& playerId) const override;

    void HandlePlayerDeployed(const Guid& playerId, Vector2 position, bool isDeveloper) override;
    void HandlePlayerDeath(const Guid& playerId, const FinishData& playerFinishData, bool isDeveloper,
                           const BattlePassEvents& battlePassEvents) override;
    void HandlePlayerVictory(const Guid& playerId, const FinishData& playerFinishData, bool isDeveloper,
                             const BattlePassEvents& battlePassEvents) override;
    void HandleBotRegistration(const Guid& botGuid, const std::vector<Shared::Component::Inventory::Card>& botSkills,
                               std::int32_t teamId) override;
    void MarkPlayerAsDying(Shared::Component::Subject toBeDeadPlayer) override;

protected:
    // The steps of an update, in this order.
    virtual void FinishDeadBattle() = 0;
    virtual bool IsReadyToCreateBattle() const;
    virtual void CreateBattle();
    virtual void CheckBattleEndConditions() = 0;

    // of the map that a battle needs
    virtual std::string_view GetSceneName() const = 0;
    // for a human, when both he and the world are there
    virtual void SetupPlayerForBattle(const Guid& playerId, PlayerState& state);
    virtual void FinishPlayer(const Guid& playerId, bool isDead, const FinishData& finishData, bool isDeveloper,
                              const BattlePassEvents& battlePassEvents) = 0;

    void RegisterEntrypoint(const Guid& playerId, EntryPointInfo entryPoint);
    // binds him, or tells him to wait for the world
    void Admit(const Guid& playerId);

    bool AnyHumanPlayerCanPlay() const;
    // if he is bound and has one
    void SendResult(const Guid& playerId) const;

    // world, parameters and participants
    void DropBattle();

    Lib::Engine::Map<Guid, PlayerState> _players; // humans and bots
    Lib::Engine::Map<Guid, EntryPointInfo> _entryPoints;
    std::unique_ptr<Model::IBattleParams> _currentBattleParams;

private:
    std::unique_ptr<BattleWorld> _currentBattle;
    std::uint32_t _battleCounter = 0;
};

}
