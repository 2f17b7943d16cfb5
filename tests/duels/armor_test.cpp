#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/model/equipment_data.h"
#include "battle/match/loot/dropped_item.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "tests/support/arena.h"
#include "tests/support/game_content_test.h"

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using namespace Lib::Engine;
using namespace Api::Protocol::Message::HttpResponse::Models;
using Configs::ItemSlot;
using Mechanic::Inventory::Model::AbilityActionEventEnum;

namespace
{

const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

// the class at its last level, in the best armor at its last level
EquipmentData BestOf(const Configs::PlayerClassConfig& playerClass)
{
    EquipmentData equipment;
    equipment.Class = InventoryPlayerClass::FromConfig(playerClass);
    equipment.Class->Level = int(playerClass.StatsPerLevel.size());
    for (auto* item : Game().Items->GetAllMetaConfigs())
    {
        auto& worn = item->ItemSlot() == ItemSlot::Head   ? equipment.HeadItem
                     : item->ItemSlot() == ItemSlot::Body ? equipment.BodyItem
                                                          : equipment.LegsItem;
        if (item->Grade == 4)
            worn = InventoryItem::FromConfig(*item, std::uint16_t(item->GetMaxLevel()));
    }
    return equipment;
}

}

class Armor : public GameContentTest
{};

// What armor has beyond the attack is taken off each blow in full, so a weak one could come to nothing.
TEST_F(Armor, StopsNoNewcomersWeapon)
{
    using enum AbilityActionEventEnum;
    auto& newcomer = *Game().Classes->DefaultClass;
    Arena arena("armor");
    struct Duel
    {
        const Configs::WeaponConfig* Weapon;
        Entity Attacker, Target;
        int FullHealth = 0;
    };
    std::vector<Duel> duels;
    for (auto* weapon : Resources::ResourceProvider::Instance().Resources<Configs::WeaponConfig>())
    {
        const auto y = 40 * float(duels.size());
        Staged::Guid id;
        id.Digits.front() = std::uint8_t(duels.size() + 1);
        duels.push_back({weapon, arena.AddFighter(newcomer, {0, y}),
                         arena.Battle.AddHuman(id, 100 + int(duels.size()), BestOf(newcomer), {1.8f, y})});
        arena.Entities.Get<Component::Inventory::EquippedItems>(duels.back().Attacker)
            .Replace(weapon, 1, nullptr, nullptr);
    }
    const auto run = [](float seconds) {
        for (float time = 0; time < seconds; time += Clock::FixedStep())
            RunFrame(Clock::FixedStep());
    };
    RunFrame(0);
    run(0.1f);

    auto& casting = Deref(arena.Battle.World.FindSystem<System::CastingSystem>());
    for (auto& duel : duels)
        duel.FullHealth = arena.Entities.Get<Component::Stats::Health>(duel.Target).Value;
    for (auto event : {Pressed, Released})
    {
        for (auto& duel : duels)
            casting.InteractiveCastUpdate(duel.Attacker, *duel.Weapon->Ability, Configs::AbilityType::Skill,
                                          Vector2(0.5f, 0), System::CastingSystem::NoSlot, event);
        run(Clock::FixedStep());
    }
    run(1);
    for (auto& duel : duels)
        EXPECT_LT(arena.Entities.Get<Component::Stats::Health>(duel.Target).Value, duel.FullHealth)
            << duel.Weapon->Name();
}

}
