#pragma once

#include "config/meta/meta_image.h"
#include "config/meta/store_product_type.h"
#include "meta/names.h"

#include <string>

namespace Lib::Engine
{

class Component;

}

namespace Mechanic::League::Messages
{

enum class PrizeState : std::int32_t
{
    Locked = 0,
    Opened = 1, // waits to be claimed
    Got = 2,
};

// One stage of a ladder, as the league screen shows it.
struct LeagueStageData
{
    std::string PlayerClassMetaUid;  // empty on the overall ladder
    Meta::Configs::Image LeagueIcon; // only on the first stage of a league
    std::string StageMetaUid;
    std::int32_t MinPoints = 0;
    std::int32_t MaxPoints = 0;
    std::int32_t CurrentPoints = 0;
    std::uint32_t RewardAmount = 0;
    const Meta::Configs::CrateConfig* Reward = nullptr;
    Store::Model::StoreProductType RewardType{};
    Messages::PrizeState PrizeState{};

    bool operator==(const LeagueStageData&) const = default;
};

struct RequestLeagueInfoMessage
{};

struct RequestLeagueRewardMessage
{
    Lib::Engine::Ref<Lib::Engine::Component> FlyingOrigin; // a FlyingOriginComponent, where the coins fly from
    LeagueStageData LeagueStage;
};

// One of these three answers it.
struct LeagueRewardReceivedMessage
{
    std::string StageId;
    std::int32_t RewardAmount = 0;
    Store::Model::StoreProductType RewardType{};
};

struct LeagueCrateRewardReceivedMessage
{
    std::string StageId;
    std::string RewardMetaUid;
    Store::Model::StoreProductType RewardType{};
};

struct LeagueRewardFailedMessage
{
    std::string StageId;
};

// Makes the screen of classes select one.
struct MetaSwitchSelectedClassMessage
{
    std::string PlayerClassMetaUid;
};

struct RequestLeaderboardInfoMessage
{
    std::string SelectedClass; // empty for the overall ladder
};

}
