#include "server/results/battle_pass_handlers.h"

#include "config/abilities/ability_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "server/results/battle_pass_event_manager.h"
#include "server/results/human_player_guid_extractor.h"

namespace Mechanic::Battle::Impl::Server
{

using namespace Shared::Configs;

void BattlePassAbilityCastHandler::HandleAbilityCast(Entity caster, const AbilityConfig& ability, AbilityType type)
{
    auto player = _humans.TryGetPlayerGuid(caster);
    if (!player)
        return;

    if (type == AbilityType::Consumable)
        _events.DispatchEventsForPlayer<ConsumablesUsedEvent>(*player);
    _events.DispatchEventsForPlayer<AbilityUsedEvent>(*player, [&](auto& use) { return use.Ability == &ability; });
}

void BattlePassLootExchangeHandler::HandleLootCollect(Entity looter, Entity,
                                                      const Shared::Component::Loot::LootComponent& loot)
{
    auto player = _humans.TryGetPlayerGuid(looter);
    if (!player)
        return;
    _events.DispatchEventsForPlayer<LootPickedUpBattlePassEvent>(*player);

    auto* config = loot.ConfigId.Resource();
    auto* item = config ? dynamic_cast<const AWearableItemConfig*>(config->ItemConfig) : nullptr;
    if (!item)
        return;

    auto& items = *GameConfigProvider::Instance().GetGameConfig().Items;
    auto& hasBest = _playerEquipmentFlags.GetOrAdd(*player);
    switch (item->ItemSlot())
    {
    case ItemSlot::Ring:
        hasBest.Ring = item->Grade == items.MaxRingGrade;
        break;
    case ItemSlot::Weapon:
        hasBest.Weapon = item->Grade == items.MaxWeaponGrade;
        break;
    case ItemSlot::Wings:
        hasBest.Wings = item->Grade == items.MaxWingsGrade;
        break;
    default:
        return;
    }
    if (hasBest.FullSet())
        _events.DispatchEventsForPlayer<MaxGradeBattleSetEvent>(*player);
}

void BattlePassPlayerPlaceHandler::HandlePlayerPlace(Entity fighter, std::int32_t place)
{
    auto player = _humans.TryGetPlayerGuid(fighter);
    if (!player)
        return;

    _events.DispatchEventsForPlayer<AchievedTopNEvent>(*player, [&](auto& top) { return place <= top.TopSize; });
    if (place == 1 && !_isSquadMode)
        _events.DispatchEventsForPlayer<SoloModeVictoriesEvent>(*player);
}

}
