/*
 * Plain records that a battle server fills in and emits, one struct for each kind of event.
 * BattleEventBase carries what ties a record to its battle, and the others extend it, with
 * ADefeatEvent as a further layer for deaths and falls. Each concrete event gives its wire name
 * through EventName and its members through a static Describe. Numbers and flags start at zero or
 * false, so a member left unset looks the same in a report as a true zero.
 */
#pragma once

// What battle servers report.

#include "battle/foundation/model/i_battle_statistics.h"
#include "telemetry/upload/statistics_event.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace App::Statistics::Server::Events
{

// Declares no EventName, since it is a base and not an event to be sent.
struct BattleEventBase : Lib::Net::Statistics::IStatisticsEventPayload
{
    // The key by which the events of one battle can be brought together.
    std::string BattleId;
    std::string ServerRegion;

    static void Describe(Lib::Engine::TypeBuilder<BattleEventBase>& type);
};

// Bots and players are counted separately, so the size of the battle is the sum of both if bots
// are not among the players.
struct BattleStartEvent : BattleEventBase
{
    std::int32_t BotsNum = 0;
    std::int32_t PlayersNum = 0;
    std::string BuildTag;
    std::vector<std::string> Experiments;
    float BattleLevel = 0; // its name ends in a blank, and the endpoint knows it so

    // Returning a view is sound because it points to a string literal, which lives as long as the
    // program. The prefix server__ is common to the names in this header.
    std::string_view EventName() const override { return "server__battle_start"; }

    static void Describe(Lib::Engine::TypeBuilder<BattleStartEvent>& type);
};

struct BattleFinishEvent : BattleEventBase
{
    enum class FinishReason : std::int32_t
    {
        // The numbers are written out so that inserting or reordering values does not shift them.
        HumanWinner = 0,
        NoHumansLeft = 1,
    };

    // Value-initialised to 0, which is HumanWinner, so an event whose reason was forgotten reads
    // as a human victory.
    FinishReason Reason{};

    std::string_view EventName() const override { return "server__battle_finish"; }

    static void Describe(Lib::Engine::TypeBuilder<BattleFinishEvent>& type);
};
// An enum cannot have a static member as the structs do, so its description is a free function. It
// stands in the enum's namespace, where argument-dependent lookup finds it.
void Describe(Lib::Engine::EnumBuilder<BattleFinishEvent::FinishReason>& values);

// The intervals between updates of the simulation, in milliseconds.
struct BattlePerformanceStatsEvent : BattleEventBase
{
    // The number of samples behind the figures below. With few of them the high percentiles say
    // little.
    std::int32_t SimulationNum = 0;
    float SimulationAverage = 0;
    float SimulationMedian = 0;
    float SimulationPercentile75 = 0;
    float SimulationPercentile95 = 0;
    float SimulationPercentile99 = 0;

    std::string_view EventName() const override { return "server__battle_perf_stats"; }

    static void Describe(Lib::Engine::TypeBuilder<BattlePerformanceStatsEvent>& type);
};

// One player's entry into the battle, with the point where it happened.
struct PlayerDeployEvent : BattleEventBase
{
    std::string ProfileId;
    std::string Flags;
    bool IsDeveloper = false;
    float PointX = 0;
    float PointY = 0;

    std::string_view EventName() const override { return "server__player_deploy"; }

    static void Describe(Lib::Engine::TypeBuilder<PlayerDeployEvent>& type);
};

// Totals for one player, as opposed to the events that record single moments.
struct PlayerStatisticsEvent : BattleEventBase
{
    std::string ProfileId;
    std::string Flags;
    bool IsDeveloper = false;
    // Requests and attacks are counted apart, so their difference shows requests that led to no
    // attack.
    std::int32_t AttackRequestCount = 0;
    std::int32_t AttackCount = 0;
    float AverageSpeed = 0; // not measured

    std::string_view EventName() const override { return "server__player_statistics"; }

    static void Describe(Lib::Engine::TypeBuilder<PlayerStatisticsEvent>& type);
};

// What a death and a knock-down have in common. It overrides no EventName, so the derived structs
// have to supply one.
struct ADefeatEvent : BattleEventBase
{
    std::string ActorType;
    std::string ActorId;
    std::string KillerType;
    std::string KillerId;
    bool IsActorDeveloper = false;
    bool IsKillerDeveloper = false;
    // A list, so one defeat can name several items, while LootCollectEvent names one item in each
    // event.
    std::vector<std::string> LootDrop;
    std::string Effect;
    float PositionX = 0;
    float PositionY = 0;
    bool IsInsideInvisibilityZone = false;
    std::string InvisibilityZoneType;

    static void Describe(Lib::Engine::TypeBuilder<ADefeatEvent>& type);
};

// Unlike ActorFallEvent, it also tells the flags of both parties.
struct ActorDeathEvent : ADefeatEvent
{
    std::string Flags;
    std::string KillerFlags;

    std::string_view EventName() const override { return "server__actor_death"; }

    static void Describe(Lib::Engine::TypeBuilder<ActorDeathEvent>& type);
};

// A knock-down.
struct ActorFallEvent : ADefeatEvent
{
    // Apart from Describe, this name is all that the struct adds to its base.
    std::string_view EventName() const override { return "server__actor_fall"; }

    static void Describe(Lib::Engine::TypeBuilder<ActorFallEvent>& type);
};

// Covers an attempt that has ended either way; IsSuccessful tells which.
struct RaiseAttemptFinishEvent : BattleEventBase
{
    std::string ActorType;
    std::string ActorId;
    std::string ResurrectorType;
    std::string ResurrectorId;
    bool IsActorDeveloper = false;
    bool IsResurrectorDeveloper = false;
    float PositionX = 0;
    float PositionY = 0;
    bool IsSuccessful = false;
    float Duration = 0;

    // The wire name speaks of a resurrection, not of an attempt, so counting these events counts
    // failures as well.
    std::string_view EventName() const override { return "server__actor_resurrection"; }

    static void Describe(Lib::Engine::TypeBuilder<RaiseAttemptFinishEvent>& type);
};

// One collected item, who took it, and the source it came from.
struct LootCollectEvent : BattleEventBase
{
    std::string ActorType;
    std::string ActorId;
    std::string Flags;
    bool IsDeveloper = false;
    std::string Loot;
    bool AutoLooted = false;
    std::string LootSourceType;
    std::string LootSourceId;

    std::string_view EventName() const override { return "server__loot_collect"; }

    static void Describe(Lib::Engine::TypeBuilder<LootCollectEvent>& type);
};

// One use of an ability, with the actor and its main target.
struct AbilityExecuteEvent : BattleEventBase
{
    std::string ActorType;
    std::string ActorId;
    std::string Flags;
    bool IsActorDeveloper = false;
    std::string Ability;
    std::string AbilitySourceId;
    std::string SlotId;
    bool IsManualAim = false;
    std::string MainTargetType;
    std::string MainTargetId;
    std::string MainTargetFlags;
    bool IsTargetDeveloper = false;
    // Absolute and relative health are kept side by side, since the same absolute number can be
    // nearly full for one target and nearly nothing for another.
    std::int32_t TargetAbsoluteHealth = 0;
    float TargetRelativeHealth = 0;
    bool TargetWasInvisible = false; // not measured

    std::string_view EventName() const override { return "server__ability_execute"; }

    static void Describe(Lib::Engine::TypeBuilder<AbilityExecuteEvent>& type);
};

// Sent at the end of the invisibility, so a single record holds its length and the reason it
// stopped.
struct ActorInvisibilityEndedEvent : BattleEventBase
{
    std::string ActorId;
    std::string ActorType;
    bool IsActorDeveloper = false;
    std::string Flags;
    float InvisibilityDuration = 0;
    std::string Type;
    std::string EndReason;

    std::string_view EventName() const override { return "server__actor_invisibility_ended"; }

    static void Describe(Lib::Engine::TypeBuilder<ActorInvisibilityEndedEvent>& type);
};

// The enums come from the battle's own model, so a change to their values there reaches this event
// too.
struct ActorCaptureEvent : BattleEventBase
{
    using SubTypeEnum = Mechanic::Battle::Impl::Server::CaptureSubType;
    using ReasonEnum = Mechanic::Battle::Impl::Server::CaptureReason;

    // Both enums start at their zero value, whatever that is called, so set them explicitly.
    SubTypeEnum EventSubType{};
    ReasonEnum Reason{};
    float PositionX = 0;
    float PositionY = 0;
    float Duration = 0;
    std::string TargetType;
    std::string TargetId;
    std::string SourceType;
    std::string SourceId;
    std::string SourceFlags;
    bool SourceIsDeveloper = false;

    std::string_view EventName() const override { return "server__actor_capture"; }

    static void Describe(Lib::Engine::TypeBuilder<ActorCaptureEvent>& type);
};

// Describes a choice of bot generator; the wire name says selected where the struct's name does
// not.
struct BattleBotGeneratorEvent : BattleEventBase
{
    std::string GeneratorId;
    float TargetHonor = 0;
    float MeanHonor = 0;

    std::string_view EventName() const override { return "server__bot_generator_selected"; }

    static void Describe(Lib::Engine::TypeBuilder<BattleBotGeneratorEvent>& type);
};

}
