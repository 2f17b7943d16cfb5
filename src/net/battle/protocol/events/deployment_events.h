/*
 * Wraps the deployment settings, the preload settings and the inventory as events. On the
 * receiving side the union row makes an empty event and the codec fills it. A sender uses the
 * explicit constructor, which takes the data by value and moves it in.
 */
#pragma once

#include "battle/foundation/model/battle_inventory_data.h"
#include "battle/foundation/model/battle_settings.h"
#include "net/battle/protocol/deploy_settings.h"
#include "net/battle/protocol/events/base_event.h"

#include <utility>

namespace Api::Protocol::Message::Events
{

// Has number 0 in the event union and travels ReliableOrdered.
struct BattleDeploySettingsEvent final : IBaseEvent
{
    Mechanic::Deploy::Model::DeploySettings DeploySettings;

    // MessageUnion::Row makes the record without arguments before its fields are read, so a row
    // does not compile without this constructor.
    BattleDeploySettingsEvent() = default;
    explicit BattleDeploySettingsEvent(Mechanic::Deploy::Model::DeploySettings deploySettings)
        : DeploySettings(std::move(deploySettings))
    {}

    static void Describe(Lib::Engine::TypeBuilder<BattleDeploySettingsEvent>& type);
};

// What the client must preload.
struct BattleSettingsEvent final : IBaseEvent
{
    Mechanic::Battle::Model::BattleSettings BattleSettings;

    BattleSettingsEvent() = default;
    explicit BattleSettingsEvent(Mechanic::Battle::Model::BattleSettings battleSettings)
        : BattleSettings(std::move(battleSettings))
    {}

    static void Describe(Lib::Engine::TypeBuilder<BattleSettingsEvent>& type);
};

struct BattleInventoryEvent final : IBaseEvent
{
    Mechanic::Battle::BattleInventoryData BattleInventoryData;

    BattleInventoryEvent() = default;
    explicit BattleInventoryEvent(Mechanic::Battle::BattleInventoryData battleInventoryData)
        : BattleInventoryData(std::move(battleInventoryData))
    {}

    static void Describe(Lib::Engine::TypeBuilder<BattleInventoryEvent>& type);
};

}
