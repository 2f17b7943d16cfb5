#pragma once

#include "server/managers/a_battle_manager.h"
#include "server/managers/battle_map_loader.h"
#include "server/presence/i_battle_presence.h"

namespace Mechanic::Presence::Impl::Client
{
struct PresenceMechanic;
}

namespace Mechanic::Battle::Impl::Server
{

// The manager of a dedicated server. Its battles come from the meta server, and their results go there. A battle ends
// when its last human has got his reward, however many bots live.
class BattleManager final : public ABattleManager, public Presence::IPlayerPresenceHandler
{
public:
    // Without authorization strangers are told to wait too while no battle runs. They are never bound.
    BattleManager(const Presence::Impl::Client::PresenceMechanic& presenceMechanic, bool authorize);
    ~BattleManager() override;

    // The map for the flags of the coming battle. Until it is there, updates do nothing.
    void LoadBattleSceneOnServer();
    bool IsLoadingMap() const { return _map.IsLoading(); }

    void OnUpdate() override;
    void OnDestroy() override;
    std::size_t UnansweredReports() const { return _battleHttpPresence->UnansweredReports(); }

    bool IsServerStartupNotified() const override { return _battleHttpPresence->IsServerStartupNotified(); }
    void AddPlayerEntrypoint(const Guid& playerId, std::shared_ptr<PlayerBattle> playerEntrypoint,
                             IPlayerBattleHandler& handler) override;

    void SetBattleMetaData(const std::string& battleId, std::int32_t squadCapacity,
                           const std::vector<Presence::PlayerData>& players, const std::string& scenarioId,
                           const std::vector<std::string>& flags) override;
    void SetPlayerReward(const Guid& playerId, std::int32_t lootPoints, std::int32_t bonusLootPoints,
                         std::int32_t leaguePoints) override;

    bool IsHuman(const Guid& playerId) const;

    // For developers: shows the player such a result, and he plays on.
    void TestPlayerRewardByResult(const Guid& playerId, FinishData::MatchResult result,
                                  const Shared::Configs::Actor::ActorConfig* mobConfig);

private:
    void FinishDeadBattle() override;
    void CreateBattle() override;
    void CheckBattleEndConditions() override;
    std::string_view GetSceneName() const override;
    void FinishPlayer(const Guid& playerId, bool isDead, const FinishData& finishData, bool isDeveloper,
                      const BattlePassEvents& battlePassEvents) override;

    void ReportStart(BattleWorld& battle);
    void GiveUpBattle();
    void CloseBattle();

    const std::unique_ptr<Presence::IBattlePresence> _battleHttpPresence;
    const bool _useAuthorization;
    bool _playerFinishedThisFrame = false;
    bool _humanPlayerVictory = false;
    BattleMapLoader _map;
};

}
