#include "telemetry/server/battle_statistics_emitter_facade.h"

#include "battle/abilities/effects/effect_config.h"
#include "config/abilities/ability_config.h"
#include "config/app_settings/app_settings.h"
#include "config/app_settings/build_tag.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "telemetry/server/battle_events.h"

namespace App::Statistics::Server
{

using namespace Events;
using namespace Mechanic::Battle::Impl::Server;
using Lib::Engine::Guid;
using Facade = BattleStatisticsEmitterFacade;

namespace
{

std::string NameOrNull(const Lib::Engine::Object* asset) { return asset ? asset->Name() : "null"; }

std::string LootName(Facade::LootId loot) { return NameOrNull(loot.IsEmpty() ? nullptr : loot.Resource()->ItemConfig); }

void FillDefeat(ADefeatEvent& event, Facade::Vector2 position, const ActorInfo& actor,
                std::span<const Facade::LootId> loot, const ActorInfo& killer, const Facade::EffectConfig* effect,
                bool isInsideInvisibilityZone, std::string_view invisibilityZoneType)
{
    event.PositionX = position.x;
    event.PositionY = position.y;
    event.ActorType = actor.ActorType;
    event.ActorId = actor.ActorId;
    event.IsActorDeveloper = actor.IsDeveloper;
    event.KillerType = killer.ActorType;
    event.KillerId = killer.ActorId;
    event.IsKillerDeveloper = killer.IsDeveloper;
    event.Effect = NameOrNull(effect);
    event.IsInsideInvisibilityZone = isInsideInvisibilityZone;
    event.InvisibilityZoneType = invisibilityZoneType;
    for (auto id : loot)
        event.LootDrop.push_back(LootName(id));
}

}

Facade::BattleStatisticsEmitterFacade(std::shared_ptr<IStatisticsEventEmitter> eventEmitter, std::string battleId)
    : AEventEmitterFacadeBase(std::move(eventEmitter)),
      _battleId(std::move(battleId)),
      _serverRegion(Settings::AppSettings::GetBattleServerRegion().value_or(""))
{}

template <class TEvent>
EmitEventScope<TEvent> Facade::EventTransaction() const
{
    auto event = std::make_shared<TEvent>();
    event->BattleId = _battleId;
    event->ServerRegion = _serverRegion;
    return {&Emitter(), std::move(event)};
}

void Facade::BattleStarted(std::int32_t numberOfBots, std::int32_t numberOfPlayers, float battleLevel,
                           std::span<const std::string> flags)
{
    _simTimeStats.Reset();
    auto event = EventTransaction<BattleStartEvent>();
    event->BotsNum = numberOfBots;
    event->PlayersNum = numberOfPlayers;
    event->BuildTag = Settings::BuildTag::GetTag();
    event->Experiments.assign(flags.begin(), flags.end());
    event->BattleLevel = battleLevel;
}

void Facade::BattleFinished(bool playerWinner)
{
    using enum BattleFinishEvent::FinishReason;
    SendPerformanceStats();
    EventTransaction<BattleFinishEvent>()->Reason = playerWinner ? HumanWinner : NoHumansLeft;
}

void Facade::SendPerformanceStats()
{
    if (_simTimeStats.NumValues() == 0)
        return;
    auto event = EventTransaction<BattlePerformanceStatsEvent>();
    event->SimulationNum = _simTimeStats.NumValues();
    event->SimulationAverage = _simTimeStats.GetAverage();
    event->SimulationMedian = _simTimeStats.GetMedian();
    event->SimulationPercentile75 = _simTimeStats.GetPercentile(75);
    event->SimulationPercentile95 = _simTimeStats.GetPercentile(95);
    event->SimulationPercentile99 = _simTimeStats.GetPercentile(99);
}

void Facade::PlayerDeployed(Guid playerId, Vector2 position, bool isDeveloper, std::string_view flags)
{
    auto event = EventTransaction<PlayerDeployEvent>();
    event->ProfileId = playerId.ToString();
    event->Flags = flags;
    event->IsDeveloper = isDeveloper;
    event->PointX = position.x;
    event->PointY = position.y;
}

void Facade::PlayerStatistics(Guid playerId, std::int32_t attackRequestCount, std::int32_t attackCount,
                              bool isDeveloper, std::string_view flags)
{
    auto event = EventTransaction<PlayerStatisticsEvent>();
    event->ProfileId = playerId.ToString();
    event->Flags = flags;
    event->IsDeveloper = isDeveloper;
    event->AttackRequestCount = attackRequestCount;
    event->AttackCount = attackCount;
}

void Facade::AbilityExecuted(const ActorInfo& actor, const AbilityConfig& ability, bool isManualAim,
                             std::int32_t abilitySlotNum, const ActorInfo& target, std::int32_t targetHealth,
                             float targetRelHealth, std::string_view abilitySourceId)
{
    auto event = EventTransaction<AbilityExecuteEvent>();
    event->ActorType = actor.ActorType;
    event->ActorId = actor.ActorId;
    event->Flags = actor.Flags;
    event->IsActorDeveloper = actor.IsDeveloper;
    event->Ability = ability.Name();
    event->AbilitySourceId = abilitySourceId;
    event->SlotId = abilitySlotNum < 0 ? "" : Lib::Engine::Format("slot{0}", abilitySlotNum + 1);
    event->IsManualAim = isManualAim;
    event->MainTargetType = target.ActorType;
    event->MainTargetId = target.ActorId;
    event->MainTargetFlags = target.Flags;
    event->IsTargetDeveloper = target.IsDeveloper;
    event->TargetAbsoluteHealth = targetHealth;
    event->TargetRelativeHealth = targetRelHealth;
}

void Facade::ActorDied(Vector2 position, const ActorInfo& actor, std::span<const LootId> lootConfigs,
                       const ActorInfo& killer, const EffectConfig* effectConfig, bool isInsideInvisibilityZone,
                       std::string_view invisibilityZoneType)
{
    auto event = EventTransaction<ActorDeathEvent>();
    event->Flags = actor.Flags;
    event->KillerFlags = killer.Flags;
    FillDefeat(*event, position, actor, lootConfigs, killer, effectConfig, isInsideInvisibilityZone,
               invisibilityZoneType);
}

void Facade::ActorKnockedDown(Vector2 position, const ActorInfo& actor, std::span<const LootId> lootConfigs,
                              const ActorInfo& killer, const EffectConfig* effectConfig, bool isInsideInvisibilityZone,
                              std::string_view invisibilityZoneType)
{
    FillDefeat(*EventTransaction<ActorFallEvent>(), position, actor, lootConfigs, killer, effectConfig,
               isInsideInvisibilityZone, invisibilityZoneType);
}

void Facade::RaiseAttemptFinished(Vector2 position, const ActorInfo& actor, const ActorInfo& resurrector,
                                  bool successful, float duration)
{
    auto event = EventTransaction<RaiseAttemptFinishEvent>();
    event->ActorType = actor.ActorType;
    event->ActorId = actor.ActorId;
    event->IsActorDeveloper = actor.IsDeveloper;
    event->ResurrectorType = resurrector.ActorType;
    event->ResurrectorId = resurrector.ActorId;
    event->IsResurrectorDeveloper = resurrector.IsDeveloper;
    event->PositionX = position.x;
    event->PositionY = position.y;
    event->IsSuccessful = successful;
    event->Duration = duration;
}

void Facade::LootCollected(const ActorInfo& actor, LootId lootConfig, bool autoLooted, const ActorInfo& lootOrigin)
{
    auto event = EventTransaction<LootCollectEvent>();
    event->ActorType = actor.ActorType;
    event->ActorId = actor.ActorId;
    event->Flags = actor.Flags;
    event->IsDeveloper = actor.IsDeveloper;
    event->AutoLooted = autoLooted;
    event->LootSourceType = lootOrigin.ActorType;
    event->LootSourceId = lootOrigin.ActorId;
    event->Loot = LootName(lootConfig);
}

void Facade::ActorInvisibilityEnded(const ActorInfo& actor, float invisibilityDuration,
                                    std::string_view invisibilityType, std::string_view endReason)
{
    auto event = EventTransaction<ActorInvisibilityEndedEvent>();
    event->ActorId = actor.ActorId;
    event->ActorType = actor.ActorType;
    event->IsActorDeveloper = actor.IsDeveloper;
    event->Flags = actor.Flags;
    event->InvisibilityDuration = invisibilityDuration;
    event->Type = invisibilityType;
    event->EndReason = endReason;
}

void Facade::ActorCaptureChanged(CaptureSubType subType, CaptureReason reason, Vector2 position, float duration,
                                 const ActorInfo& target, const ActorInfo& source)
{
    auto event = EventTransaction<ActorCaptureEvent>();
    event->EventSubType = subType;
    event->Reason = reason;
    event->PositionX = position.x;
    event->PositionY = position.y;
    event->Duration = duration;
    event->TargetType = target.ActorType;
    event->TargetId = target.ActorId;
    event->SourceType = source.ActorType;
    event->SourceId = source.ActorId;
    event->SourceFlags = source.Flags;
    event->SourceIsDeveloper = source.IsDeveloper;
}

void Facade::BotGeneratedEvent(std::string_view generatorId, float targetHonor, float meanHonor)
{
    auto event = EventTransaction<BattleBotGeneratorEvent>();
    event->GeneratorId = generatorId;
    event->TargetHonor = targetHonor;
    event->MeanHonor = meanHonor;
}

}
