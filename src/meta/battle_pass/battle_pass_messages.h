#pragma once

#include "meta/names.h"
#include "net/meta/protocol/meta_loot.h"

#include <vector>

namespace Mechanic::BattlePass::Messages
{

struct RequestBattlePassInfoMessage
{};

struct RequestBattlePassRewardMessage
{
    std::string RewardId;
};

struct BattlePassClaimTaskMessage
{
    std::string SlotId;
};

struct PreviousSeasonLootShownMessage
{};

// from the service
struct BattlePassRewardReceivedMessage
{
    std::vector<Meta::Models::MetaLoot> Rewards;
    std::string RewardMetaUid;
};

}
