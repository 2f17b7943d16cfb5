#include "config/items/wearable_item_config.h"

#include "config/ab/ab_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

const StatsModifier& AWearableMetaItemConfig::GetStatsByLevel(int level) const
{
    if (level >= 1 && level <= GetMaxLevel())
        return Levels[std::size_t(level - 1)];

    if (std::ranges::find(_missingLevels, level) == _missingLevels.end())
    {
        _missingLevels.push_back(level);
        Lib::Engine::Logging::DebugLogger::LogError(
            Lib::Engine::Format("Can't find level ({0}) stats for item {1}!", level, Name()));
    }

    static const StatsModifier nothing;
    return Levels.empty() ? nothing : Levels.front();
}

void AWearableItemConfig::Describe(Lib::Engine::TypeBuilder<AWearableItemConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({});
}

void AWearableMetaItemConfig::Describe(Lib::Engine::TypeBuilder<AWearableMetaItemConfig>& type)
{
    type.Define<AWearableItemConfig>({FIELD(Levels, .Json = "_levels")});
}

}
