/*
 * Decides whether this is the moment to ask the player for a rating and returns the reason as a
 * trigger. RateUsConfig takes one snapshot of the statistics, stops at a high last rating, then
 * tries the conditions for a first question and those for a repeated one. TimesShown keeps the two
 * apart: the first set needs 0, the other at least 1. Both judge the screen just left through
 * GoodMoment.
 */
#include "config/meta/rate_us_config.h"

#include "config/ab/ab_config.h"
#include "config/meta/screen_names.h"
#include "engine/base/date_time.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::DateTime;
using Lib::Engine::TypeBuilder;
using Facts = IRateUsStatistics::Facts;
using enum RateUsTriggerStates;
using App::Statistics::Client::ScreenNames;

// A time of 0, the default in the facts, counts as 1970 and so gives a span of decades.
static Lib::Engine::TimeSpan Since(std::int64_t unixSeconds)
{
    return DateTime::UtcNow() - DateTime::FromUnixSeconds(unixSeconds);
}

// Whether the screen that he has just left has pleased him. A match's reward has one name with the pass and another
// without.
static RateUsTriggerStates GoodMoment(const Facts& facts, bool isGoodPlace)
{
    if (isGoodPlace && facts.PreviousScreen.starts_with(ScreenNames::Battle::MATCH_REWARD))
        return AutoBattleWin;
    // The flag alone isn't enough: the loot box must also be the screen just left.
    return facts.HadRareItem && facts.PreviousScreen == ScreenNames::Meta::LOOTBOX ? AutoRareDrop : None;
}

RateUsTriggerStates FirstAppearConditions::IsConditionSucceed(const Facts& facts) const
{
    if (facts.TimesShown > 0 || facts.BattlesPlayed < MinimumBattlesPlayed)
        return None;

    bool isGoodPlace = BattlePlaceRange.IsInsideRange(facts.LastPlace);
    // IgnoreOtherConditions lifts only the demand for a good place; the player must still come
    // from the match reward. The check after this one uses the real place again.
    if (auto trigger = GoodMoment(facts, isGoodPlace || IgnoreOtherConditions); trigger != None)
        return trigger;
    // The limit is strict and comes from the config, whatever the trigger's name says. With a
    // limit of 1, a battle that ended 40 minutes ago passes and one that ended 60 minutes ago
    // doesn't.
    if (isGoodPlace && facts.LastScreen == IRateUsStatistics::BEFORE_MAIN &&
        Since(facts.LastBattleFinishedAt).TotalHours() < MaxTimeAfterSuccessBattle)
        return AutoIn1Hour;
    // With MinimumBattlesPlayed at 3 and MinimumBattleCount at 10, a player with 5 battles needs
    // one of the moments above, while one with 10 is asked anyway.
    return facts.BattlesPlayed >= MinimumBattleCount ? Auto10Battles : None;
}

RateUsTriggerStates OtherAppearConditions::IsConditionSucceed(const Facts& facts) const
{
    if (facts.TimesShown < 1)
        return None;

    // Coming from RateUsConfig, a rating above 0 is a low one here, since high ones have already
    // been turned away.
    float secondAfter = facts.LastRating > 0 ? LowRateSecondAppearAfter : NoRateSecondAppearAfter;
    // The rating affects only the wait before the second question; from the third on
    // OtherAppearsAfter applies. The wait must be exceeded: with 30 days set, exactly 30 still
    // gives None.
    if (Since(facts.LastShownAt).TotalDays() <= (facts.TimesShown == 1 ? secondAfter : OtherAppearsAfter))
        return None;
    return GoodMoment(facts, BattlePlaceRange.IsInsideRange(facts.LastPlace));
}

RateUsTriggerStates RateUsConfig::IsConditionSucceed(IRateUsStatistics& statistics) const
{
    auto facts = statistics.GetRateUsFacts();
    // Must follow the snapshot, which keeps the flag for the checks below. The item is forgotten
    // even when the answer turns out to be None.
    statistics.ForgetRareItem();
    if (IsHighRated(facts.LastRating))
        return None;

    auto trigger = _firstAppearConditions.IsConditionSucceed(facts);
    return trigger != None ? trigger : _otherAppearConditions.IsConditionSucceed(facts);
}

void FirstAppearConditions::Describe(TypeBuilder<FirstAppearConditions>& type)
{
    type.Define({
        FIELD(MinimumBattlesPlayed, .Json = "_minimumBattlesPlayed"),
        FIELD(IgnoreOtherConditions, .Json = "_ignoreOtherConditions"),
        FIELD(BattlePlaceRange, .Json = "_battlePlaceRange"),
        FIELD(MaxTimeAfterSuccessBattle, .Json = "_maxTimeAfterSuccessBattle"),
        FIELD(MinimumBattleCount, .Json = "_minimumBattleCount"),
    });
}

void OtherAppearConditions::Describe(TypeBuilder<OtherAppearConditions>& type)
{
    type.Define({
        FIELD(LowRateSecondAppearAfter, .Json = "_lowRateSecondAppearAfter"),
        FIELD(NoRateSecondAppearAfter, .Json = "_noRateSecondAppearAfter"),
        FIELD(OtherAppearsAfter, .Json = "_otherAppearsAfter"),
        FIELD(BattlePlaceRange, .Json = "_battlePlaceRange"),
        FIELD(AppearFactor, .Json = "_appearFactor"),
    });
}

void RateUsConfig::Describe(TypeBuilder<RateUsConfig>& type)
{
    type.Define<Asset, IABConfig>({FIELD(_highRating), FIELD(_firstAppearConditions), FIELD(_otherAppearConditions)});
}

}
