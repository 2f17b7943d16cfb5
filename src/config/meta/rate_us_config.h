#pragma once

#include "config/meta/rate_us_trigger_states.h"
#include "core/struct/ranges.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What the client remembers of its player.
class IRateUsStatistics
{
public:
    // in place of a screen, until one was shown
    static constexpr std::string_view BEFORE_MAIN = "BeforeMain";

    // Times are Unix seconds.
    struct Facts
    {
        std::int32_t TimesShown = 0;
        std::int64_t LastShownAt = 0;
        std::int32_t LastRating = 0; // stars; 0 for none
        std::int32_t BattlesPlayed = 0;
        std::int32_t LastPlace = 0;
        std::int64_t LastBattleFinishedAt = 0;
        std::string PreviousScreen;
        std::string LastScreen;
        bool HadRareItem = false; // in the last loot box
    };

    virtual ~IRateUsStatistics() = default;
    virtual Facts GetRateUsFacts() const = 0;
    virtual void ForgetRareItem() = 0;
};

// before the question was ever asked
struct FirstAppearConditions
{
    std::int32_t MinimumBattlesPlayed = 0;
    bool IgnoreOtherConditions = false;     // ask after any result
    Lib::Struct::IntRange BattlePlaceRange; // good places
    float MaxTimeAfterSuccessBattle = 0;    // hours in which a good place counts at the program's start
    std::int32_t MinimumBattleCount = 0;    // ask without a good place

    RateUsTriggerStates IsConditionSucceed(const IRateUsStatistics::Facts& facts) const;

    static void Describe(Lib::Engine::TypeBuilder<FirstAppearConditions>& type);
};

// afterwards; times are days since it was last asked
struct OtherAppearConditions
{
    float LowRateSecondAppearAfter = 0;
    float NoRateSecondAppearAfter = 0;
    float OtherAppearsAfter = 0;
    Lib::Struct::IntRange BattlePlaceRange;
    float AppearFactor = 0; // nothing reads it

    RateUsTriggerStates IsConditionSucceed(const IRateUsStatistics::Facts& facts) const;

    static void Describe(Lib::Engine::TypeBuilder<OtherAppearConditions>& type);
};

// When the client asks its player to rate the game.
class RateUsConfig : public Lib::Engine::Asset
{
public:
    // Why to ask now, or None. A rare item counts for one question only.
    RateUsTriggerStates IsConditionSucceed(IRateUsStatistics& statistics) const;
    bool IsHighRated(std::int32_t stars) const { return stars >= _highRating; }

    const FirstAppearConditions& FirstAppear() const { return _firstAppearConditions; }
    const OtherAppearConditions& OtherAppear() const { return _otherAppearConditions; }

    static void Describe(Lib::Engine::TypeBuilder<RateUsConfig>& type);

private:
    std::int32_t _highRating = 4;
    FirstAppearConditions _firstAppearConditions;
    OtherAppearConditions _otherAppearConditions;
};

}
