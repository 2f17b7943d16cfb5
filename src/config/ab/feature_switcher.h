/*
 * Turns flag prefixes into yes-or-no answers about features. No answer is stored here: the
 * questions that depend on flags go through one private helper to the provider, so they can change
 * after its update event, which is passed on as it is.
 */
#pragma once

#include "config/ab/ab_testing_context.h"

namespace App::Client::Shared::ABTesting
{

// What the A/B flags of an account or a battle switch on. The provider must outlive it.
class FeatureSwitcher
{
public:
    explicit FeatureSwitcher(IABTestingFlagsProvider& abFlags) : _abFlags(abFlags) {}

    Lib::Engine::EventList<>& FeaturesUpdated() const { return _abFlags.FlagsUpdated(); }

    // decided for all
    static constexpr bool AttackPreparationEnabled() { return true; }
    static constexpr bool AllowTwoWeaponSlots() { return false; }

    bool RewardedAdsEnabled() const { return Has(ABFlags::AD_REWARDS); }
    // The motivating flag switches on the plain feature too. It must be asked for separately,
    // since "RateUs_target" is not a prefix of "RateUsMotivating_target".
    bool RateUsEnabled() const { return Has(ABFlags::RATE_US) || RateUsMotivatedEnabled(); }
    bool RateUsMotivatedEnabled() const { return Has(ABFlags::RATE_US_MOTIVATING); }
    bool MicroLeagueWithStagesEnabled() const { return Has(ABFlags::MICRO_LEAGUE_WITH_STAGES); }
    bool TeamModeDefaultDuoEnabled() const { return Has(ABFlags::TEAM_MODE_DEFAULT_DUO); }
    bool MatchResultProgressEnabled() const { return Has(ABFlags::POST_BATTLE_PROGRESS); }
    bool NextBattleButtonEnabled() const { return Has(ABFlags::NEXT_BATTLE_BUTTON); }
    bool SlowerGameplayEnabled() const { return Has(ABFlags::SLOWER_GAMEPLAY); }
    bool PassiveHealEnabled() const { return Has(ABFlags::PASSIVE_HEAL); }

private:
    bool Has(std::string_view flag) const { return _abFlags.HasFlagOrPart(flag); }

    IABTestingFlagsProvider& _abFlags;
};

}
