#include "battle/stats/stat_table.h"

#include "battle/foundation/components/stat_components.h"
#include "battle/stats/stat_bonus.h"
#include "battle/stats/stat_calculator.h"

#include <gtest/gtest.h>

#include <limits>
#include <optional>

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

namespace
{

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();

}

TEST(Stats, EquipmentAndStatusesChangeThem)
{
    // equipment: amount and share, then statuses: amount and share
    struct
    {
        float Base;
        StatBonus Bonus;
        int Precision;
        std::optional<float> Expected;
    } cases[] = {
        {100, {}, 1, 100},
        {100, {20, 0.5f, 10, 0}, 1, 190},
        {50, {10, 1, 0, 1}, 1, 240},

        // shares are limited one by one and together
        {100, {0, -1, 0, 0}, 1, 5},
        {100, {0, 4, 0, 4}, 1, 500},
        {100, {0, 10, 0, 10}, 1, 500},
        {100, {0, NaN, 0, 0}, 1, 500},

        // halves go to the even step
        {5, {0, -0.5f, 0, 0}, 1, 2},
        {7, {0, -0.5f, 0, 0}, 1, 4},
        {-5, {0, -0.5f, 0, 0}, 1, -2},
        {0.125f, {}, 100, 0.12f},
        {0.375f, {}, 100, 0.38f},

        // single precision: a double gives 105
        {95, {0, 0.1f, 0, 0}, 1, 104},

        // what can't be counted
        {2.1e9f, {}, 1, 2.1e9f},
        {2.2e9f, {}, 1, std::nullopt},
        {NaN, {}, 1, std::nullopt},
    };
    for (auto& c : cases)
        EXPECT_EQ(StatCalculator::CalculateActualStatValue(c.Base, c.Bonus, c.Precision), c.Expected)
            << c.Base << " with " << c.Bonus.EquipAdd << ", " << c.Bonus.EquipFactor << ", " << c.Bonus.StatusAdd
            << ", " << c.Bonus.StatusFactor;
}

TEST(Stats, StayWithinTheirLimits)
{
    auto update = [](auto stat, float added) {
        stat.Value = stat.BaseValue;
        RowOf(stat.Type).Update(&stat, StatBonus{added, 0, 0, 0});
        return stat.Value;
    };

    EXPECT_EQ(update(Attack{{100, 0, 32767, 0}}, 40000), 32767);
    EXPECT_EQ(update(Attack{{100, 0, 32767, 0}}, -200), 0);
    EXPECT_EQ(update(HealthMax{{100, 0, 1000, 1}}, -200), 1);
    EXPECT_EQ(update(HealthMax{{100, 0, 1000, 1}}, 2000), 1000);
    EXPECT_EQ(update(Soak{{0.2f, 0, 0.9999f, 0}}, 5), 0.9999f);

    // a minimum above the maximum
    EXPECT_EQ(update(Attack{{100, 0, 10, 50}}, 0), 10);
    EXPECT_EQ(update(Attack{{20, 0, 10, 50}}, 0), 50);
    EXPECT_EQ(update(HealthMax{{100, 0, 10, 50}}, 0), 50);
    EXPECT_EQ(update(VisionRadius{{100, 0, 10, 50}}, 0), 50);

    // a sum that is too large leaves the stat alone
    EXPECT_EQ(update(HealthMax{{100, 0, 1000, 1}}, 3e9f), 100);
}

TEST(Stats, ShowWhatAnItemWouldChange)
{
    Configs::StatsModifier newItem, oldItem;
    newItem.AttackModifier = {{20}, 0.2f};
    newItem.SoakModifier = {0.5f};
    oldItem.AttackModifier = {{5}, 0.2f};

    auto difference = newItem - oldItem;
    EXPECT_EQ(difference.AttackModifier.Absolute, 15);
    EXPECT_EQ(difference.AttackModifier.Factor, 0);
    EXPECT_TRUE(difference.IsStatModified<Soak>());
    EXPECT_FALSE(difference.IsStatModified<HealthMax>());
    EXPECT_FALSE((newItem - newItem).IsAnyStatModified());
}

}
