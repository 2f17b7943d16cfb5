/*
 * Ties the fields of the battle events to the JSON keys under which they are reported. Each
 * Describe names the event's base class and lists only the fields that the event adds itself. The
 * keys are written out apart from the member names, so a member can be renamed without changing
 * the reported data.
 */
#include "telemetry/client/battle_events.h"

#include "engine/describe/type_builder.h"

namespace App::Statistics::Client::Events::Meta
{

void SpawnPointSelectEvent::Describe(Lib::Engine::TypeBuilder<SpawnPointSelectEvent>& type)
{
    // A member has a key only if it is listed, so a new field of the struct needs an entry here
    // too.
    type.Define<ClientBattleEventBase>({
        FIELD(PointId, .Json = "point_id"),
        FIELD(PointX, .Json = "point_x"),
        FIELD(PointY, .Json = "point_y"),
    });
}

void BattleDeployEvent::Describe(Lib::Engine::TypeBuilder<BattleDeployEvent>& type)
{
    type.Define<ClientBattleEventBase>({FIELD(IsAuto, .Json = "is_auto")});
}

void FrameStatisticsEvent::Describe(Lib::Engine::TypeBuilder<FrameStatisticsEvent>& type)
{
    type.Define<ClientBattleEventBase>({
        FIELD(Time, .Json = "time"),
        FIELD(Average, .Json = "average"),
        FIELD(Median, .Json = "median"),
        FIELD(Percentile75, .Json = "percentile75"),
        FIELD(Percentile95, .Json = "percentile95"),
        FIELD(Percentile99, .Json = "percentile99"),
    });
}

void BattleNetworkingStatisticsEvent::Describe(Lib::Engine::TypeBuilder<BattleNetworkingStatisticsEvent>& type)
{
    // The keys don't follow from the names by one rule: Ping75Percentile becomes ping_perc75, and
    // CommandLatency75Percentile becomes cmd_perc75.
    type.Define<ClientBattleEventBase>({
        FIELD(PingNum, .Json = "ping_num"),
        FIELD(PingAverage, .Json = "ping_avg"),
        FIELD(PingMedian, .Json = "ping_median"),
        FIELD(Ping75Percentile, .Json = "ping_perc75"),
        FIELD(Ping95Percentile, .Json = "ping_perc95"),
        FIELD(Ping99Percentile, .Json = "ping_perc99"),
        FIELD(CommandLatencyNum, .Json = "cmd_num"),
        FIELD(CommandLatencyAverage, .Json = "cmd_avg"),
        FIELD(CommandLatencyMedian, .Json = "cmd_median"),
        FIELD(CommandLatency75Percentile, .Json = "cmd_perc75"),
        FIELD(CommandLatency95Percentile, .Json = "cmd_perc95"),
        FIELD(CommandLatency99Percentile, .Json = "cmd_perc99"),
    });
}

}

namespace App::Statistics::Client::Events::BattleTutorial
{

void BattleTutorialStepEvent::Describe(Lib::Engine::TypeBuilder<BattleTutorialStepEvent>& type)
{
    // This one builds on ClientEventBase, unlike the events above, and must name the same base as
    // the struct does.
    type.Define<ClientEventBase>({
        FIELD(TutorialStep, .Json = "tutorial_step"),
        FIELD(Status, .Json = "status"),
    });
}

}
