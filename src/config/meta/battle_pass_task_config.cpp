/*
 * Finds battle pass tasks by id and describes how they are read from assets. A task refers to an
 * event config, and pairs the count to reach with the points it pays.
 */
#include "config/meta/battle_pass_task_config.h"

#include "config/ab/ab_config.h"
#include "config/meta/battle_pass_events.h"
#include "config/meta/find_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

BattlePassTaskConfig* BattlePassTasksConfig::GetConfigByMetaUid(std::string_view metaUid) const
{
    return FindConfig(Tasks, &BattlePassTaskConfig::MetaUid, metaUid);
}

void BattlePassTaskConfig::Describe(TypeBuilder<BattlePassTaskConfig>& type)
{
    // The JSON keys start with an underscore, unlike the members, so renaming a member does not
    // change the key as long as its .Json text stays.
    type.Define<Asset, IABConfig>({
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(LocalizationId, .Json = "_localizationId"),
        FIELD(EventConfig, .Json = "_eventConfig"),
        FIELD(Goal, .Json = "_goal",
              .Tooltip = "Number of times the given event has to occur for the task to be completed."),
        FIELD(Reward, .Json = "_reward", .Tooltip = "Amount of BattlePass points awarded for completing this task."),
    });
}

void BattlePassTasksConfig::Describe(TypeBuilder<BattlePassTasksConfig>& type)
{
    type.Define<Asset>({FIELD(Tasks, .Json = "_tasks")});
}

}
