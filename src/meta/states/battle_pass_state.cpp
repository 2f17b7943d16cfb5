/*
 * Works out from the stored progress which tasks and stage rewards the player can claim now. Both
 * counts give 0 without a season, and otherwise put each item through the same check that answers
 * for a single one, so a count and its items agree. Nothing here changes the state.
 */
#include "meta/states/battle_pass_state.h"

#include "engine/render/sprite.h"

namespace App::Client::Meta::States
{

bool BattlePassState::TaskCanBeClaimed(const Task& task) const
{
    return task.NeedsToBeClaimed() && (HasPremium || !Lib::Engine::Deref(task.Slot).IsPremium);
}

std::int32_t BattlePassState::GetUnclaimedTaskCount(std::optional<SeasonConfig::TaskSlot::PeriodEnum> period) const
{
    if (NoSeason())
        return 0;

    // Slot is read here without a check of its own, so Tasks must hold only valid ones.
    auto counts = [&](const Task& task) { return TaskCanBeClaimed(task) && (!period || task.Slot->Period == *period); };
    return std::int32_t(std::ranges::count_if(Tasks, counts));
}

BattlePassState::RewardState BattlePassState::GetRewardState(const SeasonConfig::Stage& stage,
                                                             bool isPremiumReward) const
{
    // Both rewards of a stage share its MetaUid, and the postfix tells the premium one apart.
    const auto id = stage.MetaUid + std::string(isPremiumReward ? SeasonConfig::PREMIUM_REWARD_POSTFIX : "");
    if (std::ranges::count(ReceivedRewards, id) > 0)
        return RewardState::Received;
    // With 50 points a stage at 50 is reached, but its premium reward stays Locked without
    // premium.
    if (Points < stage.Points || (isPremiumReward && !HasPremium))
        return RewardState::Locked;
    return RewardState::Available;
}

std::int32_t BattlePassState::GetAvailableRewardCount() const
{
    if (NoSeason())
        return 0;

    std::int32_t count = 0;
    for (auto& stage : Season->Stages)
        for (bool isPremium : {false, true})
            if (GetRewardState(stage, isPremium) == RewardState::Available &&
                (isPremium ? stage.PremiumReward : stage.FreeReward).Icon())
                ++count;
    return count;
}

}
