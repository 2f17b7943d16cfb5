#include "server/results/battle_result_manager.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "engine/scene/scene_node.h"
#include "server/results/battle_pass_event_manager.h"
#include "server/results/battle_pass_handlers.h"
#include "server/world/battle_world.h"

namespace Mechanic::Battle::Impl::Server
{

using FinishData = Model::BattlePlayerFinishData;
using MatchResult = FinishData::MatchResult;

// The result screen shows its model. Of other killers, as of the zone, there is nothing to show.
static bool IsMob(const Shared::Configs::Actor::ActorConfig* actor)
{
    return actor && actor->Blueprint && actor->Blueprint->FindComponent<Shared::Configs::VfxMannequin>();
}

void BattleResultManager::CollectKillerData(Subject deceased, Subject killer)
{
    _deadToKiller.Set(_battleWorld.GetPlayerId(deceased.Id), AsHuman(killer));
}

void BattleResultManager::HandlePlayerDeath(Subject deceased, Subject killer, std::int32_t place)
{
    auto player = _battleWorld.GetPlayerId(deceased.Id);
    if (player.IsZero() || _playerStateHolder.IsPlayerFinished(player))
        return;

    auto finishData = DescribeDeath(player, killer, place);
    _battlePassPlayerPlaceHandler.HandlePlayerPlace(deceased.Entity, place);
    _playerStateHolder.HandlePlayerDeath(player, finishData, _playerStateHolder.IsDeveloper(player),
                                         _battlePassEventManager.GetAllOccuredEventsForPlayer(player));
}

void BattleResultManager::HandlePlayerWin(std::uint32_t identityValue)
{
    // it ends with its script
    if (_battleWorld.IsInTutorial())
        return;

    auto player = _battleWorld.GetPlayerId(identityValue);
    _battleWorld.SetBattleWinner(player);

    auto finishData = DescribeVictory(player);
    _battlePassPlayerPlaceHandler.HandlePlayerPlace(_battleWorld.GetPlayerSubject(player).Entity, 1);
    _playerStateHolder.HandlePlayerVictory(player, finishData, _playerStateHolder.IsDeveloper(player),
                                           _battlePassEventManager.GetAllOccuredEventsForPlayer(player));
}

void BattleResultManager::ImitatePlayerFinishData(const Guid& playerId, MatchResult matchResult,
                                                  const Shared::Configs::Actor::ActorConfig* mobConfig)
{
    Subject killer{Entity::Null, 0};
    if (matchResult == MatchResult::KilledByDeathZone)
        killer = _battleWorld.GetDeathZoneSubject();
    else if (matchResult == MatchResult::KilledByMob && mobConfig)
        killer = _battleWorld.GetMobSubject(*mobConfig);
    else if (matchResult == MatchResult::KilledByHuman)
        killer = _battleWorld.GetFirstPlayerSubjectExcept(playerId);

    auto finishData = matchResult == MatchResult::Won
                          ? DescribeVictory(playerId)
                          : DescribeDeath(playerId, killer, _playerStateHolder.ActivePlayersCount());
    if (auto* consumer = _battleWorld.Consumers().Find(playerId))
        (*consumer)->HandleBattleResult(finishData);
}

FinishData BattleResultManager::DescribeDeath(const Guid& player, Subject killer, std::int32_t place)
{
    auto* murderer = _deadToKiller.Find(player);

    FinishData data;
    data.Place = static_cast<std::uint8_t>(place);
    data.KillCount = _battleWorld.GetPlayerKills(player);
    data.Player = AsHuman(player);
    data.Killer = murderer ? *murderer : AsHuman(killer);

    if (data.Killer)
        data.Outcome = MatchResult::KilledByHuman;
    else if (auto actor = _battleWorld.GetActorId(killer.Entity); IsMob(actor.Resource()))
    {
        data.Outcome = MatchResult::KilledByMob;
        data.MobId = actor;
    }
    else
        data.Outcome = MatchResult::KilledByDeathZone;
    return data;
}

FinishData BattleResultManager::DescribeVictory(const Guid& player)
{
    FinishData data;
    data.Outcome = MatchResult::Won;
    data.Place = 1;
    data.KillCount = _battleWorld.GetPlayerKills(player);
    data.Player = AsHuman(player);
    return data;
}

FinishData::Human BattleResultManager::AsHuman(const Guid& player)
{
    auto [items, cards] = _battleWorld.GetPlayerEquipment(player);
    std::vector<ResourceId<Shared::Configs::CardConfig>> skills;
    for (auto& card : cards)
        skills.push_back(card.ConfigId);
    return {_battleWorld.GetPlayerName(player), items, std::move(skills), _battleWorld.GetPlayerType(player),
            _battleWorld.GetPlayerClass(player)};
}

std::optional<FinishData::Human> BattleResultManager::AsHuman(Subject subject)
{
    auto player = subject.Id == 0 ? Guid() : _battleWorld.GetPlayerId(subject.Id);
    return player.IsZero() ? std::nullopt : std::optional(AsHuman(player));
}

}
