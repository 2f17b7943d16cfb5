#pragma once

#include "config/forward.h"
#include "config/scenarios/scenario_config.h"

#include <cstdint>
#include <unordered_map>

namespace Mechanic::Battle::Impl::Server::Loot
{

// Counts what the humans of one match have killed, and tells when the scenario has another drop for it. Each call
// counts one kill.
class ScenarioLootDropManager
{
public:
    using LootDropTable = Shared::Configs::LootDropTable;
    using ScenarioConfig = Shared::Configs::ScenarioConfig;

    // which outlives the manager
    explicit ScenarioLootDropManager(const ScenarioConfig::DropOverrides& config);

    // The table to roll for a monster or chest: its own, or a replacement.
    LootDropTable& ProcessDropOverrideForTable(LootDropTable& table);

    // None: the fighter drops what he has. So do all humans.
    LootDropTable* ProcessDropOverrideForPlayer(bool isBot);

private:
    struct DropTableInfo
    {
        const ScenarioConfig::DropTableOverride* Override;
        std::int32_t Counter = 0;
    };

    LootDropTable* ProcessAnySourceOverride();

    const ScenarioConfig::DropOverrides& _config;
    std::int32_t _anySourceCounter = 0;
    // these two leave out the kills that an override of any source has taken
    std::int32_t _botCounter = 0;
    std::unordered_map<const LootDropTable*, DropTableInfo> _dropTableInfoMap;
};

}
