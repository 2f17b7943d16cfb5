#include "client/presentation/equipment/update_player_equipment_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/identity/identity.h"
#include "client/presentation/equipment/equipment_proxy.h"

namespace Mechanic::Battle::Impl::Client::System
{

using PlayerType = Model::BattleViewType::PlayerType;
using Shared::Component::Identity;
using Shared::Component::Inventory::EquippedItems;

void UpdatePlayerEquipmentSystem::OnCreate()
{
    _equipped = MakeQuery().All<Component::TagDataFromServer, Identity, EquippedItems>();
}

void UpdatePlayerEquipmentSystem::OnUpdate()
{
    _equipped.ForEach([&](Identity& identity, EquippedItems& items) {
        const auto player = _views.PlayerInfoMapping.find(identity.Value);
        auto* equipment = EntityManager().Find<EquipmentProxy>(_views.FindView(identity.Value));
        if (equipment && player != _views.PlayerInfoMapping.end())
            equipment->Dress(items, player->second.PlayerType == PlayerType::PlayerMale);
    });
}

}
