/*
 * Binds both kinds of micro league, their competitors and their requests to JSON keys. The two
 * league records name AMicroLeagueData as their base, which is where "exists" is bound, so it is
 * not repeated in their own lists. Several keys recur with different owners: "start_points"
 * belongs to the league as well as to a competitor, and "crate" appears in a request, a reward
 * result and a league with stages.
 */
#include "net/meta/protocol/micro_league_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

// Shared by both league records; a key added here reaches them both.
void AMicroLeagueData::Describe(Lib::Engine::TypeBuilder<AMicroLeagueData>& type)
{
    type.Define({FIELD(Exists, .Json = "exists")});
}

// Bound under its own nested class, so these keys do not mix with those of the other Competitor,
// which sends "current_points" and no seed.
void MicroLeagueData::Competitor::Describe(Lib::Engine::TypeBuilder<Competitor>& type)
{
    type.Define({
        FIELD(Name, .Json = "name"),
        FIELD(StartPoints, .Json = "start_points"),
        FIELD(Seed, .Json = "seed"),
        FIELD(IsBot, .Json = "is_bot"),
    });
}

void MicroLeagueData::Describe(Lib::Engine::TypeBuilder<MicroLeagueData>& type)
{
    // The member names differ from the keys in places: IsRewardTaken is read from "rewarded".
    // Renaming a member leaves the JSON as it is, while changing a key breaks the exchange with
    // the server.
    type.Define<AMicroLeagueData>({
        FIELD(StartTime, .Json = "start_time"),
        FIELD(StartPoints, .Json = "start_points"),
        FIELD(IsRewardTaken, .Json = "rewarded"),
        FIELD(Competitors, .Json = "competitors"),
    });
}

void MicroLeagueDataWithStages::Competitor::Describe(Lib::Engine::TypeBuilder<Competitor>& type)
{
    type.Define({
        FIELD(IsBot, .Json = "is_bot"),
        FIELD(Name, .Json = "name"),
        FIELD(CurrentPoints, .Json = "current_points"),
    });
}

void MicroLeagueDataWithStages::Notification::Describe(Lib::Engine::TypeBuilder<Notification>& type)
{
    type.Define({
        FIELD(Name, .Json = "name"),
        FIELD(Time, .Json = "time"),
    });
}

void MicroLeagueDataWithStages::Describe(Lib::Engine::TypeBuilder<MicroLeagueDataWithStages>& type)
{
    // EndTimeUtc is read from "finish_time" and CrateName from "crate"; the lists of competitors
    // and notifications are described by their own classes above.
    type.Define<AMicroLeagueData>({
        FIELD(EndTimeUtc, .Json = "finish_time"),
        FIELD(CurrentPoints, .Json = "current_points"),
        FIELD(Competitors, .Json = "competitors"),
        FIELD(CurrentLeagueName, .Json = "current_league_name"),
        FIELD(CurrentStage, .Json = "current_stage"),
        FIELD(CrateName, .Json = "crate"),
        FIELD(HasReward, .Json = "has_reward"),
        FIELD(NextLeagueName, .Json = "next_league_name"),
        FIELD(NextStage, .Json = "next_stage"),
        FIELD(Notifications, .Json = "notifications"),
        FIELD(NextUpdateTimeUtc, .Json = "next_update_time"),
    });
}

// "state" holds a whole MicroLeagueData object, so a claimed reward brings the league's new data
// along with the crate.
void MicroLeagueRewardResult::Describe(Lib::Engine::TypeBuilder<MicroLeagueRewardResult>& type)
{
    type.Define({
        FIELD(State, .Json = "state"),
        FIELD(CrateId, .Json = "crate"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

MicroLeagueStartRequest::MicroLeagueStartRequest(std::int32_t competitorsCount) : CompetitorsCount(competitorsCount) {}

void MicroLeagueStartRequest::Describe(Lib::Engine::TypeBuilder<MicroLeagueStartRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(CompetitorsCount, .Json = "competitors_count")});
}

MicroLeagueRewardRequest::MicroLeagueRewardRequest(std::string crate, std::int32_t durationHours)
    : Crate(std::move(crate)),
      DurationHours(durationHours)
{}

// Both values go into the body, so the caller supplies the crate and the duration with the claim.
void MicroLeagueRewardRequest::Describe(Lib::Engine::TypeBuilder<MicroLeagueRewardRequest>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(Crate, .Json = "crate"),
        FIELD(DurationHours, .Json = "duration_hours"),
    });
}

}
