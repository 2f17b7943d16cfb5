#pragma once

#include "core/bus/reactive_collection.h"
#include "core/bus/reactive_property.h"
#include "engine_support/prefs/keystash_object_storage.h"
#include "meta/leagues/league_messages.h"
#include "meta/states/league_state.h"
#include "screens/names.h"
#include "ui/views/stateful_ui_component.h"

// A ladder is named by the id of its class; the empty id is the overall one.

namespace App::Client::Meta::Views
{

using Mechanic::League::Messages::LeagueStageData;
using Mechanic::League::Messages::PrizeState;

// The ladder's present points count as seen.
struct ResetPreviousLeagueStateLastSeenPointsMessage
{
    static constexpr bool IsObjectMessage = true;

    std::string PlayerClassMetaUid;
};

struct MetaLeagueShowLeagueMessage
{
    std::string PlayerClassMetaUid;
};

// How far the player has watched each ladder fill, on this device. All holders share one stored map.
class MetaLeagueLastSeenPointsHolder
{
public:
    MetaLeagueLastSeenPointsHolder();

    int GetLastSeenPoints(const std::string& playerClassMetaUid) const;
    void RegisterLastSeenPoints(const std::string& playerClassMetaUid, int points) const;
    void ResetPreviousLeagueStateLastSeenPoints(const std::string& playerClassMetaUid) const;

    // Nobody has seen more than he ever had.
    void EnsureCorrectPoints(const States::LeagueState& leagueState) const;

private:
    void MigratePreviousLastSeenPoints() const;

    Lib::Engine::Prefs::KeystashObjectStorage<Lib::Engine::Map<std::string, std::int32_t>>
        _storedLastSeenPointsPerPlayerClassMetaUid{"PlayerLeagues#LastSeenPointsPerClass"};
    Unsubscriber _unsubscriber;
};

// The stages of one ladder, as far as the player has seen them reached.
class MetaLeagueModel final : public UI::IUIComponentModel, public Lib::Engine::Receiver
{
public:
    // The holder must outlive it.
    MetaLeagueModel(const MetaLeagueLastSeenPointsHolder& holder, std::string playerClassMetaUid)
        : _metaLeagueLastSeenPointsHolder(holder),
          _playerClassMetaUid(std::move(playerClassMetaUid))
    {}

    int CurrentStageIndex = 0; // where the fill begins
    int Points = 0;            // the highest that he ever had: where it ends

    Lib::Basis::IntReactiveProperty FirstReadyToOpenStageIndex{-1};
    Lib::Basis::IntReactiveProperty LastSeenPoints;
    Lib::Basis::BoolReactiveProperty IsInputBlocked; // during a claim
    Lib::Basis::ReactiveCollection<LeagueStageData> Leagues;

    // after a stage was filled
    void RegisterStage(int stageIndex, const LeagueStageData& stageSetting);
    void SetupFirstReadyToOpenStageIndex();

    void OnEnabled() override;
    void OnDisabled() override { _unsubscribeOnDisable.UnsubscribeAll(); }
    void Dispose() override {}

private:
    void OnRefreshLeague(const std::shared_ptr<States::LeagueState>& data);
    std::vector<LeagueStageData> ListStages(const States::LeagueState::State& record) const;
    int FindFirstOpened() const;

    void OnRequestLeagueReward(const LeagueStageData& stage);
    void OnReceiveLeagueRewardFail(const std::string& stageId);
    void UpdateFirstRewardAndUnblockInput();
    void SetPrizeState(int index, PrizeState state);

    const MetaLeagueLastSeenPointsHolder& _metaLeagueLastSeenPointsHolder;
    const std::string _playerClassMetaUid;
    Unsubscriber _unsubscribeOnDisable;
};

}
