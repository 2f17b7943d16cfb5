#pragma once

#include "engine_support/prefs/storable_per_guid_keystash_singleton.h"
#include "meta/leagues/micro_league_competitor.h"
#include "net/meta/protocol/micro_league_api.h"

namespace Mechanic::MicroLeague
{

// One of the two kinds of micro-leagues. Each ignores the other's data.
class IMicroLeagueModel
{
public:
    using State = Meta::States::MicroLeagueState;

    virtual ~IMicroLeagueModel() = default;

    // of one that exists
    virtual void SetData(const Meta::Models::MicroLeagueData&) {}
    virtual void SetData(const Meta::Models::MicroLeagueDataWithStages&) {}

    // The state that follows this one.
    virtual State UpdateCurrentState(State state) = 0;
};

// The server tells only the start and the names. The rivals are stored, and move on also while the game is closed.
class MicroLeagueModel final : public IMicroLeagueModel
{
public:
    struct Data : Lib::Engine::Prefs::StorablePerGuidKeystashSingleton<Data>
    {
        static constexpr const char* KeystashKey = "MicroLeagueModelData";

        // with its offset: in another time zone it is still the same competition
        Lib::Engine::DateTimeOffset StartTimeLocal;

        std::int32_t StartPlayerPoints = 0;
        std::int32_t CurrentPlayerPoints = 0;
        bool IsRewardTaken = false;
        std::vector<MicroLeagueCompetitor> Competitors;

        Lib::Engine::DateTime StartTimeUtc() const { return StartTimeLocal.Utc(); }
        TimeSpan TimeFromMicroLeagueStart() const { return Lib::Engine::DateTime::UtcNow() - StartTimeUtc(); }

        // The rivals have fought until its end. From now on the start moves along with the player's points, here as on
        // the server, and his place stays.
        bool IsDecided() const;

        static void Describe(Lib::Engine::TypeBuilder<Data>& type);
    };

    using IMicroLeagueModel::SetData;
    void SetData(const Meta::Models::MicroLeagueData& data) override;
    State UpdateCurrentState(State state) override;
};

// The server runs it and tells everything.
class MicroLeagueWithStagesModel final : public IMicroLeagueModel
{
public:
    using IMicroLeagueModel::SetData;
    void SetData(const Meta::Models::MicroLeagueDataWithStages& data) override;
    State UpdateCurrentState(State state) override;

private:
    State _told; // all but the player's name
};

}
