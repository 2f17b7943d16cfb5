#pragma once

#include "battle/foundation/model/i_battle_pass_ability_cast_handler.h"
#include "battle/foundation/model/i_battle_pass_loot_exchange_handler.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"

#include <cstdint>

// What casts, loot and places count for in the battle pass. All arguments must outlive the handlers.
namespace Mechanic::Battle::Impl::Server
{

class BattlePassEventManager;
class HumanPlayerGuidExtractor;

class BattlePassAbilityCastHandler final : public IBattlePassAbilityCastHandler
{
public:
    BattlePassAbilityCastHandler(BattlePassEventManager& events, const HumanPlayerGuidExtractor& humans)
        : _events(events),
          _humans(humans)
    {}

    void HandleAbilityCast(Entity caster, const Shared::Configs::AbilityConfig& ability,
                           Shared::Configs::AbilityType type) override;

private:
    BattlePassEventManager& _events;
    const HumanPlayerGuidExtractor& _humans;
};

class BattlePassLootExchangeHandler final : public IBattlePassLootExchangeHandler
{
public:
    BattlePassLootExchangeHandler(BattlePassEventManager& events, const HumanPlayerGuidExtractor& humans)
        : _events(events),
          _humans(humans)
    {}

    void HandleLootCollect(Entity looter, Entity lootEntity,
                           const Shared::Component::Loot::LootComponent& loot) override;

private:
    struct HasMaxGradeEquipmentFlags
    {
        bool Ring = false;
        bool Weapon = false;
        bool Wings = false;

        bool FullSet() const { return Ring && Weapon && Wings; }
    };

    BattlePassEventManager& _events;
    const HumanPlayerGuidExtractor& _humans;
    Lib::Engine::Map<Lib::Engine::Guid, HasMaxGradeEquipmentFlags> _playerEquipmentFlags;
};

class BattlePassPlayerPlaceHandler
{
public:
    // The victories of squads are the meta server's to count.
    BattlePassPlayerPlaceHandler(BattlePassEventManager& events, const HumanPlayerGuidExtractor& humans,
                                 bool isSquadMode)
        : _events(events),
          _humans(humans),
          _isSquadMode(isSquadMode)
    {}

    void HandlePlayerPlace(Entity fighter, std::int32_t place);

private:
    BattlePassEventManager& _events;
    const HumanPlayerGuidExtractor& _humans;
    const bool _isSquadMode;
};

}
