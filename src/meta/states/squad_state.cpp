#include "meta/states/squad_state.h"

#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"

namespace App::Client::Meta::States
{

using namespace Mechanic::Meta;
using Configs::ItemSlot;

static std::optional<Models::InventoryItem> ItemIn(const Models::EquipmentData& equipment, ItemSlot slot)
{
    switch (slot)
    {
    case ItemSlot::Body:
        return equipment.BodyItem;
    case ItemSlot::Head:
        return equipment.HeadItem;
    case ItemSlot::Legs:
        return equipment.LegsItem;
    default:
        return std::nullopt;
    }
}

auto SquadMemberState::WornIn(ItemSlot slot) const -> Equipped<Configs::AWearableMetaItemConfig>
{
    const auto item = Equipment ? ItemIn(*Equipment, slot) : std::nullopt;
    if (!item)
        return {};

    auto* config = CurrentConfig().Items->GetItemConfigByMetaUid(item->ConfigMetaId);
    return {config && config->ItemSlot() == slot ? config : nullptr, item->Model, item->Color};
}

const Configs::PlayerClassConfig* ClassOf(const std::optional<Models::EquipmentData>& equipment)
{
    if (!equipment || !equipment->Class)
        return nullptr;
    return CurrentConfig().Classes->GetPlayerClassByMetaUid(equipment->Class->ConfigMetaId);
}

SquadMemberState ToMetaModel(const Models::SquadMemberSessionModel& member)
{
    SquadMemberState state;
    state.Uuid = member.Uuid;
    state.LeaguePoints = member.LeaguePoints;
    state.MetaData = member.MetaData;
    state.StatusInSquad = member.StatusInSquad;
    state.PublicCode = member.PublicCode;
    state.Equipment = member.Equipment;
    state.EquippedClassConfig = ClassOf(member.Equipment);
    return state;
}

SquadState ToMetaModel(const Models::SquadSessionModel& squad)
{
    SquadState state{squad.SquadUuid, squad.SquadStatus, squad.Capacity, {}};
    for (auto& member : squad.Members)
        state.Members.push_back(ToMetaModel(member));
    return state;
}

}
