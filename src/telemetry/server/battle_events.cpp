/*
 * Describes each server event to the type system by pairing its members with the JSON keys they
 * are reported under. An event's Define names its base, so the members of BattleEventBase are
 * described once and inherited by the rest, for defeats by way of ADefeatEvent. The keys are a
 * contract with whoever reads the reports: a member may be renamed freely, a key may not. A member
 * that is added to a struct has to be listed here as well to be described.
 */
#include "telemetry/server/battle_events.h"

#include "engine/describe/type_builder.h"

namespace App::Statistics::Server::Events
{

void BattleEventBase::Describe(Lib::Engine::TypeBuilder<BattleEventBase>& type)
{
    // The battle's id and region belong to each server event through this description, so derived
    // ones don't list them again.
    type.Define({
        FIELD(BattleId, .Json = "battle_id"),
        FIELD(ServerRegion, .Json = "region"),
    });
}

void BattleStartEvent::Describe(Lib::Engine::TypeBuilder<BattleStartEvent>& type)
{
    // Experiments is a list although its key is singular. The blank at the end of the last key is
    // part of it, so trimming it would make it a different key.
    type.Define<BattleEventBase>({
        FIELD(BotsNum, .Json = "bot_count"),
        FIELD(PlayersNum, .Json = "player_count"),
        FIELD(BuildTag, .Json = "build_tag"),
        FIELD(Experiments, .Json = "experiment"),
        FIELD(BattleLevel, .Json = "battle_level "),
    });
}

void Describe(Lib::Engine::EnumBuilder<BattleFinishEvent::FinishReason>& values)
{
    // A reason added to the enum has to be added to this list too.
    values.Define({VALUE(HumanWinner), VALUE(NoHumansLeft)});
}

void BattleFinishEvent::Describe(Lib::Engine::TypeBuilder<BattleFinishEvent>& type)
{
    type.Define<BattleEventBase>({FIELD(Reason, .Json = "reason")});
}

void BattlePerformanceStatsEvent::Describe(Lib::Engine::TypeBuilder<BattlePerformanceStatsEvent>& type)
{
    // The average comes with a median and three percentiles, so a few long intervals show up in
    // the high percentiles even where the median hardly moves.
    type.Define<BattleEventBase>({
        FIELD(SimulationNum, .Json = "sim_num"),
        FIELD(SimulationAverage, .Json = "sim_avg"),
        FIELD(SimulationMedian, .Json = "sim_median"),
        FIELD(SimulationPercentile75, .Json = "sim_perc75"),
        FIELD(SimulationPercentile95, .Json = "sim_perc95"),
        FIELD(SimulationPercentile99, .Json = "sim_perc99"),
    });
}

void PlayerDeployEvent::Describe(Lib::Engine::TypeBuilder<PlayerDeployEvent>& type)
{
    // The keys flags and is_dev carry no prefix because the event concerns a single player.
    type.Define<BattleEventBase>({
        FIELD(ProfileId, .Json = "profile_id"),
        FIELD(Flags, .Json = "flags"),
        FIELD(IsDeveloper, .Json = "is_dev"),
        FIELD(PointX, .Json = "x"),
        FIELD(PointY, .Json = "y"),
    });
}

void PlayerStatisticsEvent::Describe(Lib::Engine::TypeBuilder<PlayerStatisticsEvent>& type)
{
    // Identifies the player by the same three keys as PlayerDeployEvent, so the two can be joined
    // on battle_id and profile_id.
    type.Define<BattleEventBase>({
        FIELD(ProfileId, .Json = "profile_id"),
        FIELD(Flags, .Json = "flags"),
        FIELD(IsDeveloper, .Json = "is_dev"),
        FIELD(AttackRequestCount, .Json = "attack_request_count"),
        FIELD(AttackCount, .Json = "attack_count"),
        FIELD(AverageSpeed, .Json = "avg_speed"),
    });
}

void ADefeatEvent::Describe(Lib::Engine::TypeBuilder<ADefeatEvent>& type)
{
    // Two parties take part, so the developer marks are prefixed with actor and killer. The
    // position is a single pair, x and y. Changing a key here changes it for deaths and falls
    // alike.
    type.Define<BattleEventBase>({
        FIELD(ActorType, .Json = "actor_type"),
        FIELD(ActorId, .Json = "actor_id"),
        FIELD(KillerType, .Json = "killer_type"),
        FIELD(KillerId, .Json = "killer_id"),
        FIELD(IsActorDeveloper, .Json = "actor_is_dev"),
        FIELD(IsKillerDeveloper, .Json = "killer_is_dev"),
        FIELD(LootDrop, .Json = "loot_drop"),
        FIELD(Effect, .Json = "effect"),
        FIELD(PositionX, .Json = "x"),
        FIELD(PositionY, .Json = "y"),
        FIELD(IsInsideInvisibilityZone, .Json = "invisibility_zone"),
        FIELD(InvisibilityZoneType, .Json = "invisibility_zone_type"),
    });
}

void ActorDeathEvent::Describe(Lib::Engine::TypeBuilder<ActorDeathEvent>& type)
{
    // Adds the flags of both sides; a fall goes without them. The plain key flags belongs to the
    // actor, the prefixed one to the killer.
    type.Define<ADefeatEvent>({
        FIELD(Flags, .Json = "flags"),
        FIELD(KillerFlags, .Json = "killer_flags"),
    });
}

// Adds no members, so a fall is told from a death by its event name and by the absence of flags.
void ActorFallEvent::Describe(Lib::Engine::TypeBuilder<ActorFallEvent>& type) { type.Define<ADefeatEvent>({}); }

void RaiseAttemptFinishEvent::Describe(Lib::Engine::TypeBuilder<RaiseAttemptFinishEvent>& type)
{
    // The one who is raised is the actor and the helper the resurrector. Failed attempts use the
    // same event and differ in success.
    type.Define<BattleEventBase>({
        FIELD(ActorType, .Json = "actor_type"),
        FIELD(ActorId, .Json = "actor_id"),
        FIELD(ResurrectorType, .Json = "resurrector_type"),
        FIELD(ResurrectorId, .Json = "resurrector_id"),
        FIELD(IsActorDeveloper, .Json = "actor_is_dev"),
        FIELD(IsResurrectorDeveloper, .Json = "resurrector_is_dev"),
        FIELD(PositionX, .Json = "x"),
        FIELD(PositionY, .Json = "y"),
        FIELD(IsSuccessful, .Json = "success"),
        FIELD(Duration, .Json = "duration"),
    });
}

void LootCollectEvent::Describe(Lib::Engine::TypeBuilder<LootCollectEvent>& type)
{
    // Here the developer mark is is_dev, although the type and id have the actor prefix;
    // AbilityExecuteEvent calls its own actor_is_dev. Queries across events have to allow for
    // both.
    type.Define<BattleEventBase>({
        FIELD(ActorType, .Json = "actor_type"),
        FIELD(ActorId, .Json = "actor_id"),
        FIELD(Flags, .Json = "flags"),
        FIELD(IsDeveloper, .Json = "is_dev"),
        FIELD(Loot, .Json = "loot"),
        FIELD(AutoLooted, .Json = "autolooted"),
        FIELD(LootSourceType, .Json = "loot_source_type"),
        FIELD(LootSourceId, .Json = "loot_source_id"),
    });
}

void AbilityExecuteEvent::Describe(Lib::Engine::TypeBuilder<AbilityExecuteEvent>& type)
{
    // The plain key flags is the actor's, while the target's has the prefix main_target. The
    // target's developer mark and health use the shorter prefix target.
    type.Define<BattleEventBase>({
        FIELD(ActorType, .Json = "actor_type"),
        FIELD(ActorId, .Json = "actor_id"),
        FIELD(Flags, .Json = "flags"),
        FIELD(IsActorDeveloper, .Json = "actor_is_dev"),
        FIELD(Ability, .Json = "ability"),
        FIELD(AbilitySourceId, .Json = "ability_source_id"),
        FIELD(SlotId, .Json = "slot_id"),
        FIELD(IsManualAim, .Json = "is_manual_aim"),
        FIELD(MainTargetType, .Json = "main_target_type"),
        FIELD(MainTargetId, .Json = "main_target_id"),
        FIELD(MainTargetFlags, .Json = "main_target_flags"),
        FIELD(IsTargetDeveloper, .Json = "target_is_dev"),
        FIELD(TargetAbsoluteHealth, .Json = "target_abs_health"),
        FIELD(TargetRelativeHealth, .Json = "target_rel_health"),
        FIELD(TargetWasInvisible, .Json = "target_was_invisible"),
    });
}

void ActorInvisibilityEndedEvent::Describe(Lib::Engine::TypeBuilder<ActorInvisibilityEndedEvent>& type)
{
    // Two keys depart from their members' names: InvisibilityDuration becomes duration, and
    // EndReason becomes reason_end.
    type.Define<BattleEventBase>({
        FIELD(ActorId, .Json = "actor_id"),
        FIELD(ActorType, .Json = "actor_type"),
        FIELD(IsActorDeveloper, .Json = "actor_is_dev"),
        FIELD(Flags, .Json = "flags"),
        FIELD(InvisibilityDuration, .Json = "duration"),
        FIELD(Type, .Json = "type"),
        FIELD(EndReason, .Json = "reason_end"),
    });
}

void ActorCaptureEvent::Describe(Lib::Engine::TypeBuilder<ActorCaptureEvent>& type)
{
    // EventSubType goes out as event, which is the stage or kind of capture within this event and
    // not the event's own name. Flags and a developer mark are given for the source but not for
    // the target.
    type.Define<BattleEventBase>({
        FIELD(EventSubType, .Json = "event"),
        FIELD(Reason, .Json = "reason"),
        FIELD(PositionX, .Json = "x"),
        FIELD(PositionY, .Json = "y"),
        FIELD(Duration, .Json = "duration"),
        FIELD(TargetType, .Json = "target_type"),
        FIELD(TargetId, .Json = "target_id"),
        FIELD(SourceType, .Json = "source_type"),
        FIELD(SourceId, .Json = "source_id"),
        FIELD(SourceFlags, .Json = "source_flags"),
        FIELD(SourceIsDeveloper, .Json = "source_is_dev"),
    });
}

void BattleBotGeneratorEvent::Describe(Lib::Engine::TypeBuilder<BattleBotGeneratorEvent>& type)
{
    // Sets the honor aimed at beside the mean, so that the two can be compared within one record.
    type.Define<BattleEventBase>({
        FIELD(GeneratorId, .Json = "generator_id"),
        FIELD(TargetHonor, .Json = "target_honor"),
        FIELD(MeanHonor, .Json = "mean_honor"),
    });
}

}
