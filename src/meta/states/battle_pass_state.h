/*
 * Holds the player's progress in a battle pass season and answers what he can claim from it. A
 * task pairs the server's progress data with its entries in the config, which are pointed to and
 * not owned. Season is null when there is none; the counting methods check that first, while
 * GetRewardState works from the points, the premium flag and the received ids alone.
 */
#pragma once

#include "config/meta/battle_pass_config.h"
#include "meta/names.h"
#include "net/meta/protocol/battle_pass_api.h"

namespace App::Client::Meta::States
{

struct BattlePassState
{
    using SeasonConfig = Mechanic::Meta::Configs::BattlePassSeasonConfig;

    enum class RewardState : std::int32_t
    {
        Locked = 0,
        Available = 1,
        Received = 2,
    };

    struct Task
    {
        Mechanic::Meta::Models::BattlePassViewResult::TaskData Data;
        const Mechanic::Meta::Configs::BattlePassTaskConfig* TaskConfig = nullptr;
        const SeasonConfig::TaskSlot* Slot = nullptr;

        bool IsValid() const { return TaskConfig && Slot; }
        // Passing the goal counts as well: 7 of 5 is done, just like 5 of 5.
        bool IsDone() const { return Data.Current >= Data.Goal; }
        bool NeedsToBeClaimed() const { return IsDone() && !Data.IsClaimed; }
    };

    bool IsActual = false; // the server has answered
    std::int32_t Points = 0;
    bool HasPremium = false;
    // Ids as GetRewardState builds them: the stage's MetaUid, with a postfix for the premium
    // reward.
    std::vector<std::string> ReceivedRewards;
    const SeasonConfig* Season = nullptr;
    std::vector<Task> Tasks;                                          // all valid
    std::vector<Mechanic::Meta::Models::MetaLoot> PreviousSeasonLoot; // until it was shown

    bool NoSeason() const { return !Season; }
    bool IsPurchaseAvailable() const { return Season && !HasPremium; }

    bool TaskCanBeClaimed(const Task& task) const;

    // of all periods, or of one
    std::int32_t GetUnclaimedTaskCount(std::optional<SeasonConfig::TaskSlot::PeriodEnum> period = {}) const;

    RewardState GetRewardState(const SeasonConfig::Stage& stage, bool isPremiumReward) const;

    // A reward without an icon is none.
    std::int32_t GetAvailableRewardCount() const;
};

}
