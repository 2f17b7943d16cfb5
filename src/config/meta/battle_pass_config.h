#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/meta/reward.h"
#include "engine/assets/asset.h"
#include "engine/base/date_time.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class BattlePassTaskConfig;

// A track of stages with a free and a premium reward each, and the tasks whose points lead along it.
class BattlePassSeasonConfig : public Lib::Engine::Asset
{
public:
    static constexpr std::string_view PREMIUM_REWARD_POSTFIX = "_prem";

    struct Stage
    {
        std::int32_t Points = 0; // all points with which it is completed; they ascend
        bool Special = false;    // the screen shows it ahead
        Reward FreeReward;
        Reward PremiumReward;

        // these follow from its place in the list
        std::int32_t StageStartPoints = 0;
        std::string MetaUid;
        std::int32_t Index = 0;

        bool IsCurrentStage(std::int32_t points) const { return StageStartPoints <= points && points < Points; }

        static void Describe(Lib::Engine::TypeBuilder<Stage>& type);
    };

    // Offers its tasks in turn, one for each period from the season's start on.
    struct TaskSlot
    {
        enum class PeriodEnum : std::int32_t
        {
            None = 0,
            Day = 10,
            Week = 20,
            Season = 30,
        };

        std::string MetaUid;
        PeriodEnum Period = PeriodEnum::Day;
        bool IsPremium = false;
        std::vector<AB<BattlePassTaskConfig>> Tasks;

        static void Describe(Lib::Engine::TypeBuilder<TaskSlot>& type);
    };

    std::string MetaUid;
    std::string TitleKey;
    std::int32_t Duration = 0; // days
    bool Repeats = false;      // a new lap begins where one ends
    Image PremiumIconSprite;
    Image PromoImage;
    Image FreePassSprite;
    Image ElitePassSprite;
    Image OfferPanelSprite;
    Image StoreBannerSprite;
    Image MatchRewardSprite;
    Image LootSprite;
    Template PurchaseScreenBlueprint;
    std::vector<Stage> Stages;
    std::vector<TaskSlot> Slots = std::vector<TaskSlot>(1);

    // of the lap that runs now, in universal time
    Lib::Engine::DateTime Start() const;
    Lib::Engine::DateTime End() const;

    // The last one beyond the track, and for negative points. None without stages.
    const Stage* GetCurrentStage(std::int32_t points) const;

    // Rewards are named by their stage. None for an unknown one.
    const Reward* FindRewardByMetaUid(std::string_view rewardMetaUid) const;
    static bool IsPremiumReward(std::string_view rewardMetaUid)
    {
        return rewardMetaUid.ends_with(PREMIUM_REWARD_POSTFIX);
    }

    // a picture or the purchase screen is missing
    bool IsInvalidForClient() const;

    // the length of a period; no period is an OutOfRangeError
    std::int32_t ToDays(TaskSlot::PeriodEnum period) const;
    std::int64_t ToSeconds(TaskSlot::PeriodEnum period) const { return std::int64_t(ToDays(period)) * 86400; }

    // what is wrong with them, if anything
    std::optional<std::string> ValidateSlots() const;

    static void Describe(Lib::Engine::TypeBuilder<BattlePassSeasonConfig>& type);

private:
    void FillStagesCachedValues();

    Lib::Engine::DateTime _firstStart;
};
void Describe(Lib::Engine::EnumBuilder<BattlePassSeasonConfig::TaskSlot::PeriodEnum>& values);

class BattlePassConfig : public Lib::Engine::Asset
{
public:
    std::vector<AB<BattlePassSeasonConfig>> Seasons;

    // none for an unknown one
    BattlePassSeasonConfig* GetConfigByMetaUid(std::string_view seasonMetaUid) const;

    static void Describe(Lib::Engine::TypeBuilder<BattlePassConfig>& type);
};

}
