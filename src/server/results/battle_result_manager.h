#pragma once

#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/model/i_battle_finish_handler.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "engine/base/ordered_map.h"

namespace Mechanic::Battle::Impl::Server
{

class BattlePassEventManager;
class BattlePassPlayerPlaceHandler;
class BattleWorld;

// Writes down how the battle has ended for a player, and hands that to the battle manager.
class BattleResultManager final : public IBattleFinishHandler
{
public:
    using Guid = Lib::Engine::Guid;
    using FinishData = Model::BattlePlayerFinishData;

    // All must outlive it.
    BattleResultManager(BattleWorld& battleWorld, IPlayerStateHolder& playerStates,
                        const BattlePassEventManager& battlePassEventManager,
                        BattlePassPlayerPlaceHandler& battlePassPlayerPlaceHandler)
        : _battleWorld(battleWorld),
          _playerStateHolder(playerStates),
          _battlePassEventManager(battlePassEventManager),
          _battlePassPlayerPlaceHandler(battlePassPlayerPlaceHandler)
    {}

    void HandlePlayerDeath(Subject deceased, Subject killer, std::int32_t place) override;
    void CollectKillerData(Subject deceased, Subject killer) override;
    void HandlePlayerWin(std::uint32_t identityValue) override;

    // For developers: shows the player such a result, and changes nothing. The monster is for KilledByMob.
    void ImitatePlayerFinishData(const Guid& playerId, FinishData::MatchResult matchResult,
                                 const Shared::Configs::Actor::ActorConfig* mobConfig);

private:
    FinishData DescribeDeath(const Guid& player, Subject killer, std::int32_t place);
    FinishData DescribeVictory(const Guid& player);

    FinishData::Human AsHuman(const Guid& player);
    // none for who is no fighter
    std::optional<FinishData::Human> AsHuman(Subject subject);

    BattleWorld& _battleWorld;
    IPlayerStateHolder& _playerStateHolder;
    const BattlePassEventManager& _battlePassEventManager;
    BattlePassPlayerPlaceHandler& _battlePassPlayerPlaceHandler;
    Lib::Engine::Map<Guid, std::optional<FinishData::Human>> _deadToKiller;
};

}
