#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class BattlePassEventConfig;

// Counts one kind of event up to a goal, and pays points of the battle pass.
class BattlePassTaskConfig : public Lib::Engine::Asset
{
public:
    std::string MetaUid;
    std::string LocalizationId;
    AB<BattlePassEventConfig> EventConfig;
    std::int32_t Goal = 0;
    std::int32_t Reward = 0;

    std::string DescriptionKey() const { return "battle_pass_task." + LocalizationId + ".desc"; }

    static void Describe(Lib::Engine::TypeBuilder<BattlePassTaskConfig>& type);
};

class BattlePassTasksConfig : public Lib::Engine::Asset
{
public:
    std::vector<AB<BattlePassTaskConfig>> Tasks;

    // none for an unknown one
    BattlePassTaskConfig* GetConfigByMetaUid(std::string_view metaUid) const;

    static void Describe(Lib::Engine::TypeBuilder<BattlePassTasksConfig>& type);
};

}
