/*
 * Describes three events that each wrap one record at key 0. DeploySettings has a Describe of its
 * own, so its inner keys are set there and not here.
 */
#include "net/battle/protocol/events/deployment_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Events
{

void BattleDeploySettingsEvent::Describe(Lib::Engine::TypeBuilder<BattleDeploySettingsEvent>& type)
{
    type.Define({FIELD(DeploySettings, .Key = 0)});
}

void BattleSettingsEvent::Describe(Lib::Engine::TypeBuilder<BattleSettingsEvent>& type)
{
    type.Define({FIELD(BattleSettings, .Key = 0)});
}

void BattleInventoryEvent::Describe(Lib::Engine::TypeBuilder<BattleInventoryEvent>& type)
{
    type.Define({FIELD(BattleInventoryData, .Key = 0)});
}

}
