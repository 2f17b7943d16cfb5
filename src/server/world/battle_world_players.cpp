#include "server/world/battle_world.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/factory/equip_fighter.h"
#include "battle/foundation/model/battle_inventory_data.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "battle/foundation/replication/send_snapshot_system.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/match/loot/loot_collection_handler.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_generator_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/astral_world_config.h"
#include "core/logging/debug_logger.h"
#include "engine/ecs/buffer.h"
#include "server/world/battle_services.h"
#include "server/world/commands_receive_system.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Server
{

using namespace Shared::Component;
using namespace Shared::Component::Inventory;
using Lib::Engine::Format;
using Lib::Engine::Guid;
using Lib::Engine::Logging::DebugLogger;

// added to the time in the astral world: a client needs a while to show the battle
static constexpr float LoadingSeconds = 4;

static const Shared::Configs::GameConfig& Game()
{
    return Shared::Configs::GameConfigProvider::Instance().GetGameConfig();
}

template <class T>
static std::vector<T> CopyOf(const ECS::Buffer<T>& buffer)
{
    return {buffer.begin(), buffer.end()};
}

void BattleWorld::AddPlayerBattleHandler(const Guid& id, IPlayerBattleHandler& handler)
{
    if (!_consumers.Contains(id))
        _consumers.Add(id, &handler);
}

void BattleWorld::PlayerInvalidate(const Guid& player)
{
    if (_state != State::Running || !_consumers.Contains(player))
        return;

    auto& consumer = *_consumers.At(player);
    auto* fighter = _players.Find(player);
    consumer.HandleBattleState(fighter ? PlayerBattleState::Active : PlayerBattleState::Deployment);
    _services->PlayerInfos.UpdateFullPlayerInfoMapping(player);
    consumer.HandleIdentityFabricEvent(_services->OwnerIds.GetOwnerId(player, _battleParams.Players.Count()));
    if (fighter)
    {
        UpdateInventory(consumer, fighter->Entity);
        _sendSnapshotSystem->Invalidate(player);
    }
    if (_playerStateHolder.IsPlayerFinished(player))
        if (auto* result = _playerStateHolder.GetPlayerFinishData(player))
            consumer.HandleBattleResult(*result);
}

IPlayerBattleHandler* BattleWorld::FindConsumer(Entity playerEntity) const
{
    auto player = std::ranges::find(_players, playerEntity, [](auto& entry) { return entry.Value.Entity; });
    auto* consumer = player == _players.end() ? nullptr : _consumers.Find(player->Key);
    return consumer ? *consumer : nullptr;
}

void BattleWorld::UpdateInventory(IPlayerBattleHandler& consumer, Entity playerEntity)
{
    auto& entities = Entities();
    consumer.HandleInventory({entities.Get<EquippedItems>(playerEntity),
                              CopyOf(entities.Get<ECS::Buffer<Card>>(playerEntity)),
                              CopyOf(entities.Get<ECS::Buffer<ConsumableSlot>>(playerEntity))});
}

void BattleWorld::UpdateInventoryByPlayerEntity(Entity playerEntity)
{
    if (auto* consumer = FindConsumer(playerEntity))
        UpdateInventory(*consumer, playerEntity);
}

void BattleWorld::SendNotificationToPlayer(Entity playerEntity, const Notification& notification)
{
    if (auto* consumer = FindConsumer(playerEntity))
        consumer->HandleNotification(notification);
}

void BattleWorld::SendNotificationToAllPlayers(const Notification& notification)
{
    for (auto& [player, consumer] : _consumers)
        consumer->HandleNotification(notification);
}

void BattleWorld::AddPlayerInfo(const Guid& player, const Profile::Model::CharacterProfile& profile)
{
    _services->PlayerInfos.AddPlayer(player,
                                     {profile.Name, profile.PlayerType, _teamIdProvider.GetColorInTeam(player)});
}

void BattleWorld::AddTutorialPlayer(const Guid& player)
{
    if (_services->PlayerInfos.Contains(player))
        return;
    auto& parameters = _battleParams.Players.At(player);
    _teamIdProvider.RegisterHuman(player, parameters);
    AddPlayerInfo(player, parameters.Profile);
    _services->PlayerInfos.InvalidatePlayerMappings();
}

void BattleWorld::AddTutorialBot(const Guid& bot, const Profile::Model::CharacterProfile& profile,
                                 const Shared::Configs::PlayerClassConfig& playerClass, std::int32_t teamId)
{
    _teamIdProvider.RegisterBot(bot, profile.Name, playerClass, teamId);
    AddPlayerInfo(bot, profile);
    _services->PlayerInfos.InvalidatePlayerMappings();
}

void BattleWorld::SpawnPlayerAtStartPosition(const Guid& playerId, std::int32_t startPositionId)
{
    if (IsPlayerDeployed(playerId))
        return;
    _startPositionCounter->RegisterPositionSelection(playerId, startPositionId);
    _startPositionCounter->RegisterDeployed(playerId, true);

    auto* player = _battleParams.Players.Find(playerId);
    if (!player)
        return DebugLogger::LogError("BattleWorld",
                                     Format("Trying to spawn player which was not in the battle: {0}!", playerId));

    auto& entities = Entities();
    auto position = _startPositionProvider->GetRandomPositionInRadiusById(startPositionId);
    auto fighter = Shared::CreateEquippedHuman(entities, _services->PlayerInfos.GetIdentity(playerId), position,
                                               player->TeamId, player->Equipment, IsInTutorial());
    _players.Add(playerId, fighter);
    if (_arePlayersTaggedAsBots)
    {
        auto& generator = Game().DefaultBotGeneratorConfig;
        entities.Add(fighter.Entity, Component::BotIdComponent{generator->BotConfig.Id()});
        entities.Add(fighter.Entity, Component::BotGeneratorComponent{generator.Id()});
    }
    SetWorldComponentData(fighter.Entity, !IsInTutorial());

    _playerStateHolder.HandlePlayerDeployed(playerId, position, _playerStateHolder.IsDeveloper(playerId));
    UpdateInventoryByPlayerEntity(fighter.Entity);
}

void BattleWorld::RegisterBot(const Guid& botGuid, const std::vector<Card>& skills, std::int32_t teamId)
{
    _playerStateHolder.HandleBotRegistration(botGuid, skills, teamId);
}

Entity BattleWorld::SpawnBotPlayerAtStartPosition(const Guid& playerGuid, std::int32_t startPositionId,
                                                  const Shared::Configs::IBaseStats& baseStats, std::int32_t teamId,
                                                  bool botInHumanTeam)
{
    _startPositionCounter->RegisterPositionSelection(playerGuid, startPositionId);
    _startPositionCounter->RegisterDeployed(playerGuid, false);
    return SpawnBotPlayerAtPosition(playerGuid, _startPositionProvider->GetRandomPositionInRadiusById(startPositionId),
                                    true, baseStats, teamId, botInHumanTeam);
}

Entity BattleWorld::SpawnBotPlayerAtPosition(const Guid& playerGuid, Vector2 startPosition, bool startInAstral,
                                             const Shared::Configs::IBaseStats& baseStats, std::int32_t teamId,
                                             bool botInHumanTeam)
{
    auto bot = Shared::CreateBotPlayerSubjectAtPosition(
        Entities(), baseStats, _services->PlayerInfos.GetIdentity(playerGuid), startPosition, teamId, botInHumanTeam);
    _players.Set(playerGuid, bot);
    SetWorldComponentData(bot.Entity, startInAstral);
    return bot.Entity;
}

void BattleWorld::SpawnDummy(Vector2 position)
{
    auto id = _services->PlayerInfos.AddDummyPlayer();
    DebugLogger::Log(Format("Dummy guid generated: {0}", id));

    auto dummy = Shared::CreateDummyPlayerSubjectAtPosition(Entities(), Game().PlayerConfig,
                                                            _services->PlayerInfos.GetIdentity(id), position);
    _players.Add(id, dummy);
    Shared::InitDummyInventory(Entities(), dummy.Entity);
}

void BattleWorld::SetWorldComponentData(Entity entity, bool startInAstral)
{
    if (startInAstral)
        Entities().Add(entity, Stats::InAstralWorld{Game().AstralWorldConfig->AutoExitTime + LoadingSeconds});
    else
        Entities().Add<Stats::InRealWorld>(entity);
}

void BattleWorld::AcceptInput(const Guid& playerId, const Commands::CommandsSnapshot& commandsSnapshot)
{
    if (auto* fighter = _players.Find(playerId); fighter && !_arePlayersTaggedAsBots)
        _commandsReceiveSystem->AcceptInput(fighter->Entity, commandsSnapshot);
}

void BattleWorld::CollectLoot(const Guid& player, std::uint32_t lootId)
{
    auto* fighter = _players.Find(player);
    if (!fighter || !Entities().Has<Stats::TagAlive>(fighter->Entity))
        return;
    _lootCollectionHandler->CollectLoot(player, lootId);
    UpdateInventoryByPlayerEntity(fighter->Entity);
}

void BattleWorld::ScrollSpectator(const Guid& player, Spectation::ScrollDirection direction)
{
    using Spectation::SpectatorScrollCommand;

    auto* fighter = _players.Find(player);
    if (!fighter)
        return;

    auto* waiting = Entities().Find<SpectatorScrollCommand>(fighter->Entity);
    if (!waiting)
        Entities().Add(fighter->Entity, SpectatorScrollCommand{direction});
    else if (waiting->Direction != direction) // the two cancel out
        Entities().Remove<SpectatorScrollCommand>(fighter->Entity);
}

void BattleWorld::TestPlayerReward(const Guid& playerId, Model::BattlePlayerFinishData::MatchResult matchResult,
                                   const ActorConfig* mobConfig)
{
    if (IsPlayerDeployed(playerId))
        _services->Results.ImitatePlayerFinishData(playerId, matchResult, mobConfig);
}

Guid BattleWorld::GetPlayerId(std::uint32_t identity) const
{
    auto player = std::ranges::find(_players, identity, [](auto& entry) { return entry.Value.Id; });
    return player == _players.end() ? Guid() : player->Key;
}

std::uint8_t BattleWorld::GetPlayerKills(const Guid& player)
{
    return IsPlayerDeployed(player) ? Entities().Get<Stats::PlayerKills>(GetPlayerSubject(player).Entity).Value : 0;
}

const std::string& BattleWorld::GetPlayerName(const Guid& player) const
{
    return _services->PlayerInfos.GetPlayer(player).Name;
}

Model::BattleViewType::PlayerType BattleWorld::GetPlayerType(const Guid& player) const
{
    return _services->PlayerInfos.GetPlayer(player).PlayerType;
}

Subject BattleWorld::GetPlayerSubject(const Guid& player) const
{
    if (auto* fighter = _players.Find(player))
        return *fighter;
    throw Lib::Engine::ArgumentError(Format("Unknown player id: {0}!", player), "player");
}

void BattleWorld::SetBattleWinner(const Guid& player)
{
    Entities().Add<Snapshot::TagBattleWin>(GetPlayerSubject(player).Entity);
}

Component::AttackStatistics BattleWorld::GetPlayerBattleStatistics(const Guid& player)
{
    return Entities().Get<Component::AttackStatistics>(GetPlayerSubject(player).Entity);
}

BattleWorld::Equipment BattleWorld::GetPlayerEquipment(const Guid& player)
{
    auto fighter = GetPlayerSubject(player).Entity;
    auto skills = CopyOf(Entities().Get<ECS::Buffer<Card>>(fighter));
    skills.resize(skills.size() < Card::SKILL_COUNT ? 0 : Card::SKILL_COUNT);
    return {Entities().Get<EquippedItems>(fighter), std::move(skills)};
}

ResourceId<Shared::Configs::PlayerClassConfig> BattleWorld::GetPlayerClass(const Guid& player)
{
    return Entities().Get<PlayerClassComponent>(GetPlayerSubject(player).Entity).ConfigId;
}

ResourceId<BattleWorld::ActorConfig> BattleWorld::GetActorId(Entity entity)
{
    auto* actor = Entities().Find<Actor::ActorIdComponent>(entity);
    return actor ? actor->Value : ResourceId<ActorConfig>();
}

Subject BattleWorld::GetFirstPlayerSubjectExcept(const Guid& playerId) const
{
    auto other = std::ranges::find_if(_players, [&](auto& entry) { return entry.Key != playerId; });
    return other == _players.end() ? Subject{Entity::Null, 0} : other->Value;
}

Subject BattleWorld::GetDeathZoneSubject()
{
    auto zone = Entities().SingletonEntity<DeathZone::DeathZone>();
    auto* identity = Entities().Find<Identity>(zone);
    return {zone, identity ? identity->Value : 0};
}

Subject BattleWorld::GetMobSubject(const ActorConfig& actorConfig)
{
    auto monster = Shared::CreateActorAtPosition(Entities(), _services->Identities, {0, 0}, 0, actorConfig);
    return {monster, Entities().Get<Identity>(monster).Value};
}

const Lib::Engine::Map<Card, std::int32_t>& BattleWorld::GetAllPlayersSkills()
{
    return _services->PlayerPreloads.GetAllPlayersSkills(_battleParams, _playerStateHolder);
}

const Lib::Engine::Map<ResourceId<BattleWorld::ActorConfig>, std::int32_t>& BattleWorld::GetMonsterPreloadCount()
{
    return _services->MonsterPreloads.GetMonsterPreloadCount();
}

}
