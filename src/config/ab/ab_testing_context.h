#pragma once

#include "engine/base/event_list.h"
#include "engine/base/ordered_map.h"

#include <string>
#include <string_view>
#include <vector>

namespace App::Client::Shared::ABTesting
{

// The flags that client code asks for.
struct ABFlags
{
    static constexpr std::string_view BATTLE_TUTORIAL = "BattleTutorial_target";
    static constexpr std::string_view TEAM_MODE_DEFAULT_DUO = "TeamMode_FTUE_target";
    static constexpr std::string_view RATE_US = "RateUs_target";
    static constexpr std::string_view MICRO_LEAGUE_WITH_STAGES = "MicroLeagueWithStages_target";
    static constexpr std::string_view RATE_US_MOTIVATING = "RateUsMotivating_target";
    static constexpr std::string_view POST_BATTLE_PROGRESS = "PostBattleProgressReport_target";
    static constexpr std::string_view NEXT_BATTLE_BUTTON = "NextBattle_target";
    static constexpr std::string_view SLOWER_GAMEPLAY = "SlowerGameplay_target";
    static constexpr std::string_view PASSIVE_HEAL = "Passive_Heal_target";
    static constexpr std::string_view AD_REWARDS = "AdRewards_target";
};

// The A/B flags of an account or of a battle. Main thread only.
class IABTestingFlagsProvider
{
public:
    virtual ~IABTestingFlagsProvider() = default;

    virtual Lib::Engine::EventList<>& FlagsUpdated() = 0;
    virtual const std::vector<std::string>& Flags() const = 0;

    // Whether a flag begins so.
    virtual bool HasFlagOrPart(std::string_view flagOrPart) const = 0;

    // Whether one of the flags changes battles so much that all players of a battle must have it.
    virtual bool HasAnyHardBattleFlag() const = 0;
};

class ABTestingContext final : public IABTestingFlagsProvider
{
public:
    explicit ABTestingContext(std::vector<std::string> flags = {}) : _flags(std::move(flags)) {}

    void SetFlags(std::vector<std::string> flags);

    Lib::Engine::EventList<>& FlagsUpdated() override { return _flagsUpdated; }
    const std::vector<std::string>& Flags() const override { return _flags; }
    bool HasFlagOrPart(std::string_view flagOrPart) const override;
    bool HasAnyHardBattleFlag() const override;

private:
    std::vector<std::string> _flags;
    mutable Lib::Engine::Map<std::string, bool> _resultCache; // by the text asked for
    Lib::Engine::EventList<> _flagsUpdated;
};

}
