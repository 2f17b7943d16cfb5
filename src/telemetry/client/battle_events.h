/*
 * Plain records of a client's battles: the choice of a start point, the deployment, frame rates,
 * network times and tutorial steps. The public fields hold the data, EventName tells which event
 * it is, and Describe gives the fields their JSON keys. The tutorial step builds on
 * ClientEventBase directly, the others on ClientBattleEventBase.
 */
#pragma once

// What a client reports of its battles.

#include "telemetry/client/client_event_base.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace App::Statistics::Client::Events::Meta
{

struct SpawnPointSelectEvent : ClientBattleEventBase
{
    std::string PointId;
    float PointX = 0;
    float PointY = 0;

    // The view points to a literal, so it stays valid for the whole run.
    std::string_view EventName() const override { return "client__spawn_point_select"; }

    static void Describe(Lib::Engine::TypeBuilder<SpawnPointSelectEvent>& type);
};

struct BattleDeployEvent : ClientBattleEventBase
{
    bool IsAuto = false;

    std::string_view EventName() const override { return "client__battle_deploy"; }

    static void Describe(Lib::Engine::TypeBuilder<BattleDeployEvent>& type);
};

// Seconds measured, then frame rates. The percentiles are those of the frames' durations: a high one is a low rate.
struct FrameStatisticsEvent : ClientBattleEventBase
{
    float Time = 0;
    float Average = 0;
    float Median = 0;
    float Percentile75 = 0;
    // If the 95th percentile of the durations is 25 milliseconds, this is 40 frames per second.
    float Percentile95 = 0;
    float Percentile99 = 0;

    std::string_view EventName() const override { return "client__frame_stats"; }

    static void Describe(Lib::Engine::TypeBuilder<FrameStatisticsEvent>& type);
};

// In milliseconds.
struct BattleNetworkingStatisticsEvent : ClientBattleEventBase
{
    // A count and not a time, as is CommandLatencyNum; each is followed by five times of the same
    // kinds.
    std::int32_t PingNum = 0;
    float PingAverage = 0;
    float PingMedian = 0;
    float Ping75Percentile = 0;
    float Ping95Percentile = 0;
    float Ping99Percentile = 0;
    std::int32_t CommandLatencyNum = 0;
    float CommandLatencyAverage = 0;
    float CommandLatencyMedian = 0;
    float CommandLatency75Percentile = 0;
    float CommandLatency95Percentile = 0;
    float CommandLatency99Percentile = 0;

    std::string_view EventName() const override { return "client__battle_net_stats"; }

    static void Describe(Lib::Engine::TypeBuilder<BattleNetworkingStatisticsEvent>& type);
};

}

namespace App::Statistics::Client::Events::BattleTutorial
{

struct BattleTutorialStepEvent : ClientEventBase
{
    using StepStatus = Events::StepStatus;

    std::string TutorialStep;
    // The braces give the status a defined value even before the sender sets it.
    StepStatus Status{};

    std::string_view EventName() const override { return "client__fight_tutorial_steps"; }

    static void Describe(Lib::Engine::TypeBuilder<BattleTutorialStepEvent>& type);
};

}
