#include "local_meta/rules/inventory.h"

#include "battle/foundation/model/level_up_calculator.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/battle_pass_events.h"
#include "engine/base/checked.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/loot.h"
#include "local_meta/rules/tasks.h"
#include "local_meta/rules/wallet.h"

#include <algorithm>
#include <array>

namespace App::LocalMeta
{

using namespace Configs;
using Calls::RequestBody::EquipmentUpdate;
using Mechanic::Inventory::Impl::Client::LevelUpCalculator;
using Mechanic::Inventory::Model::MetaInventoryItem;
using Models::InventoryEntity;
using Models::InventoryItem;
using Models::InventoryPlayerClass;
using Slot = InventoryItem::SlotType;

template <class Entities>
static auto* FindById(Entities& entities, std::optional<std::uint32_t> id)
{
    auto found = std::ranges::find_if(entities, [&](const InventoryEntity& entity) { return entity.Id == id; });
    return found != entities.end() ? &*found : nullptr;
}

static std::optional<std::uint32_t>& WornIn(EquipmentUpdate& worn, Slot slot)
{
    return slot == Slot::Head ? worn.Head : slot == Slot::Body ? worn.Body : worn.Legs;
}

namespace
{

struct OwnedItem
{
    InventoryItem& Item;
    const AWearableMetaItemConfig& Config;

    MetaInventoryItem ForCalculator() const { return {&Config, Item.Level, Item.Experience}; }
};

}

static OwnedItem GetOwned(Account& account, std::uint32_t id)
{
    auto* item = FindById(account.Inventory.Items, id);
    auto* config = item ? FindItemConfig(account, item->ConfigMetaId) : nullptr;
    if (!config)
        throw Refusal("There is no such item.");
    return {*item, *config};
}

void Wear(Account& account, const InventoryItem& item) { WornIn(account.Worn, item.Slot) = item.Id; }

InventoryPlayerClass* FindOwnedClass(Account& account, std::string_view id)
{
    auto found = std::ranges::find(account.Inventory.Classes, id, &InventoryPlayerClass::ConfigMetaId);
    return found != account.Inventory.Classes.end() ? &*found : nullptr;
}

Models::EquipmentData ViewEquipment(const Account& account)
{
    auto known = [&](auto& entities, std::optional<std::uint32_t> id, auto findConfig) {
        auto* entity = FindById(entities, id);
        return entity && findConfig(account, entity->ConfigMetaId) ? std::optional(*entity) : std::nullopt;
    };
    auto& items = account.Inventory.Items;
    return {known(items, account.Worn.Body, FindItemConfig), known(items, account.Worn.Head, FindItemConfig),
            known(items, account.Worn.Legs, FindItemConfig),
            known(account.Inventory.Classes, account.Worn.Class, FindClassConfig)};
}

Models::PlayerInventoryResult ViewInventory(const Account& account)
{
    // Clients drop unknown items, classes, colours and models by themselves, but would try to open an unknown crate.
    auto inventory = account.Inventory;
    for (auto& crates : account.Inventory.Crates)
        if (!FindCrateConfig(account, crates.Key))
            inventory.Crates.Remove(crates.Key);
    return {ViewEquipment(account), std::move(inventory)};
}

static Models::EquipmentUpdateData ViewChange(const Account& account)
{
    auto view = ViewInventory(account);
    return {EquipmentUpdate::From(view.Equipment), std::move(view.Inventory)};
}

Models::EquipmentUpdateData ChangeEquipment(Account& account, const Calls::EquipmentUpdateRequest& request)
{
    auto wanted = request.Equipment;
    for (auto slot : {Slot::Head, Slot::Body, Slot::Legs})
        if (auto id = WornIn(wanted, slot); id && GetOwned(account, *id).Item.Slot != slot)
            throw Refusal("The item isn't worn there.");

    if (!wanted.Class)
        wanted.Class = account.Worn.Class;
    else if (!FindById(account.Inventory.Classes, wanted.Class))
        throw Refusal("There is no such class.");

    account.Worn = wanted;
    return ViewChange(account);
}

// It is gone at once, so an id that is named twice is unknown the second time.
static MetaInventoryItem UseUp(Account& account, std::uint32_t id)
{
    const auto owned = GetOwned(account, id);
    if (ItemsConfig::IsDefaultItem(owned.Config))
        throw Refusal("Default items can't be used up.");

    const auto ingredient = owned.ForCalculator();
    if (auto& worn = WornIn(account.Worn, owned.Item.Slot); worn == id)
        worn.reset();
    std::erase_if(account.Inventory.Items, [&](auto& item) { return item.Id == id; });
    return ingredient;
}

Models::ItemLevelUpResult LevelUpItem(Account& account, const Calls::ItemLevelUpRequest& request)
{
    if (request.ItemIds.empty() || std::ranges::count(request.ItemIds, request.TargetId) > 0)
        throw Refusal("A level-up takes other items.");

    std::vector<MetaInventoryItem> ingredients;
    for (auto id : request.ItemIds)
        ingredients.push_back(UseUp(account, id));

    const auto target = GetOwned(account, request.TargetId);
    const auto lastLevel = std::ssize(target.Config.ExperienceRequirementPerLevel) + 1;
    if (target.Item.Level >= lastLevel)
        throw Refusal("The item is at its last level.");

    const auto result = LevelUpCalculator().Calculate(target.ForCalculator(), ingredients, 0);
    Pay(account, CurrencyType::Soft, result.Fee);
    Count<ItemsLeveledUpEvent>(account, result.ItemLevel - target.Item.Level);
    Count<MaxedOutItemLevelEvent>(account, result.ItemLevel == lastLevel);
    target.Item.Level = result.ItemLevel;
    target.Item.Experience = result.ItemExperience;
    return {ViewChange(account), result.Fee};
}

Models::ItemLevelUpResult LevelUpClass(Account& account, const Calls::ClassLevelUpRequest& request)
{
    auto* owned = FindOwnedClass(account, request.Class);
    auto* config = FindClassConfig(account, request.Class);
    if (!owned || !config)
        throw Refusal("There is no such class.");
    if (owned->Level > std::min(std::ssize(config->TokenRequirementPerLevel), std::ssize(config->FeePerLevel)))
        throw Refusal("The class is at its last level.");

    const auto tokens = Lib::Engine::At(config->TokenRequirementPerLevel, owned->Level - 1);
    const auto fee = Lib::Engine::At(config->FeePerLevel, owned->Level - 1);
    if (owned->Tokens < tokens)
        throw Refusal("Not enough tokens.");
    Pay(account, CurrencyType::Soft, fee);
    owned->Tokens -= tokens;
    ++owned->Level;
    return {ViewChange(account), fee};
}

void KeepProgress(Account& account)
{
    if (std::exchange(account.HasEvenLevels, true))
        return;

    constexpr std::array formerCosts = {250, 2500, 25000, 300000};
    for (auto& item : account.Inventory.Items)
    {
        auto* config = FindItemConfig(account, item.ConfigMetaId);
        if (!config || config->Grade != 4 || item.Level > std::ssize(formerCosts))
            continue;

        const auto share = std::int64_t{item.Experience} * config->GetExperienceRequirementForLevel(item.Level) /
                           Lib::Engine::At(formerCosts, item.Level - 1);
        const auto kept = std::max(item.Experience, Sum(share));
        const auto reached = LevelUpCalculator().Calculate({config, item.Level, kept}, {}, 0);
        item.Level = reached.ItemLevel;
        item.Experience = reached.ItemExperience;
    }
}

// An item without a colour or model of its own has that of its config.
template <class Config>
static bool HasLook(const std::string& own, const Config* byDefault, const std::string& look)
{
    return own.empty() ? byDefault && byDefault->MetaUid == look : own == look;
}

Models::EquipmentUpdateData ChangeColors(Account& account, const Calls::ItemChangeColorsRequest& request)
{
    for (auto& [id, color] : request.Targets)
    {
        auto [item, config] = GetOwned(account, id);
        if (HasLook(item.Color, config.DefaultColorConfig.Config(), color))
            continue;
        if (!ItemColorConfig::GetColorConfigByMetaUid(color) || !TakeOne(account.Inventory.Colors, color))
            throw Refusal("There is no such colour.");
        item.Color = color;
        Count<ItemsPaintedEvent>(account, 1);
    }
    return ViewChange(account);
}

Models::EquipmentUpdateData ChangeModels(Account& account, const Calls::ItemChangeModelsRequest& request)
{
    for (auto& [id, modelId] : request.Targets)
    {
        auto [item, config] = GetOwned(account, id);
        if (HasLook(item.Model, config.DefaultModelConfigBase(), modelId))
            continue;
        auto* model = FindModelConfig(account, modelId);
        if (!model || std::ranges::count(account.Inventory.Models, modelId) == 0)
            throw Refusal("There is no such model.");
        if (model->ItemSlot() != config.ItemSlot())
            throw Refusal("The model isn't worn there.");
        Pay(account, CurrencyType::Soft, Sum(config.RemodelFee, model->RemodelFee));
        item.Model = modelId;
        Count<ItemsRemodeledEvent>(account, 1);
    }
    return ViewChange(account);
}

}
