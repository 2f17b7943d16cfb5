#pragma once

#include "meta/inventory/i_equipment_visual_info_provider.h"
#include "meta/names.h"
#include "net/meta/protocol/squad_records.h"

namespace App::Client::Meta::States
{

struct SquadMemberState final : Mechanic::Inventory::Model::IEquipmentVisualInfoProvider
{
    Lib::Engine::Guid Uuid;
    std::int32_t LeaguePoints = 0;
    std::optional<Mechanic::Profile::Model::CharacterProfile> MetaData;
    Mechanic::Friends::Model::SquadStatus StatusInSquad{};
    const Mechanic::Meta::Configs::PlayerClassConfig* EquippedClassConfig = nullptr;
    std::string PublicCode;
    std::optional<Mechanic::Meta::Models::EquipmentData> Equipment;

    const Mechanic::Meta::Configs::PlayerClassConfig* GetEquippedClassConfig() const override
    {
        return EquippedClassConfig;
    }

private:
    Equipped<Mechanic::Meta::Configs::AWearableMetaItemConfig>
    WornIn(Mechanic::Meta::Configs::ItemSlot slot) const override;
};

struct SquadState
{
    Lib::Engine::Guid SquadUuid;
    Mechanic::Friends::Model::SquadStatus SquadStatus{};
    std::int32_t Capacity = 0;
    std::vector<SquadMemberState> Members;
};

// may be none
const Mechanic::Meta::Configs::PlayerClassConfig*
ClassOf(const std::optional<Mechanic::Meta::Models::EquipmentData>& equipment);

SquadMemberState ToMetaModel(const Mechanic::Meta::Models::SquadMemberSessionModel& member);
SquadState ToMetaModel(const Mechanic::Meta::Models::SquadSessionModel& squad);

}
