#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/meta/store_product_type.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Lib::Engine
{

class Sprite;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The leagues that players rise through, the lowest first. Their stages form a ladder by the points that they
// require; a stage is reached with exactly these.
class LeagueConfig : public Lib::Engine::Asset
{
public:
    using Icon = Lib::Engine::Ref<Lib::Engine::Sprite>;

    struct Stage
    {
        std::string MetaUid;
        std::int32_t PointsRequired = 0;
        Store::Model::StoreProductType RewardType = Store::Model::StoreProductType::None;
        std::uint32_t RewardAmount = 0; // of currency
        AB<CrateConfig> Reward;

        // the amount of a currency, the id of a crate, or nothing
        std::variant<std::monostate, std::uint32_t, std::string> GetRewardByType() const;
        // clears what the new type doesn't use
        void OnRewardTypeChanged();

        static void Describe(Lib::Engine::TypeBuilder<Stage>& type);
    };

    // The points for these places in a battle, both included; the first place is 1.
    struct PlaceInterval
    {
        std::uint16_t From = 0;
        std::uint16_t To = 0;
        std::int32_t Points = 0;

        static void Describe(Lib::Engine::TypeBuilder<PlaceInterval>& type);
    };

    struct League
    {
        static constexpr int NUM_PLACES = 60;
        static constexpr std::string_view KEY_PREFIX = "{{leagues.";
        static constexpr std::string_view KEY_POSTFIX = ".name}}";

        std::string MetaUid;
        std::string Name; // for authors
        LeagueConfig::Icon Icon;
        AB<Configs::CrateConfig> CrateConfig;
        LeagueConfig::Icon LeaguePanelIcon;
        std::vector<Stage> Stages{1};
        std::vector<PlaceInterval> RewardPerPlaceIntervals;

        Configs::CrateConfig* GetCrateConfig() const;
        // a text that shows the translated name
        std::string GetName() const;

        // Of overlapping intervals the first counts here, but the last in the table, whose entry 0 is place 1.
        std::int32_t GetPoints(int place) const;
        std::array<std::int32_t, NUM_PLACES> GetRewardsPerPlace() const;

        static void Describe(Lib::Engine::TypeBuilder<League>& type);
    };

    // Each may be none.
    struct LadderPosition
    {
        const League* CurrentLeague = nullptr;
        const Stage* LastStage = nullptr;
        const Stage* CurrentStage = nullptr;
        const Stage* NextStage = nullptr;
        const League* NextStageLeague = nullptr;
    };

    // What screens show: a bar from MinPosition to MaxPosition, full at the top of the ladder.
    struct StateData
    {
        std::int32_t CurrentLeaguePoints = 0;
        std::int32_t MinPosition = 0;
        std::int32_t MaxPosition = 0;
        std::int32_t CurrentPosition = 0;
        Store::Model::StoreProductType NextRewardType = Store::Model::StoreProductType::None;
        const League* CurrentLeague = nullptr;
        const League* NextStageLeague = nullptr;

        LeagueConfig::Icon CurrentLeagueChestIcon() const;
        LeagueConfig::Icon NextStageChestIcon() const;
    };

    std::vector<League> Leagues;

    std::vector<std::pair<const League*, const Stage*>> GetLeaguesAsLadder() const;
    LadderPosition GetPositionInLadder(std::int32_t maxPoints) const;
    // `maxPoints`: the most that the player ever had
    StateData GetLeagueState(std::int32_t currentPoints, std::int32_t maxPoints) const;
    // 0 for an unknown stage
    std::int32_t GetStageRequiredPoints(std::string_view stageMetaUid) const;

    static void Describe(Lib::Engine::TypeBuilder<LeagueConfig>& type);
};

}
