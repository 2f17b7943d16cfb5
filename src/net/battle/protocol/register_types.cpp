#include "net/battle/protocol/register_types.h"

#include "battle/foundation/model/character_profile.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/events/deployment_events.h"
#include "net/battle/protocol/events/notification_events.h"
#include "net/battle/protocol/events/result_events.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/message_union.h"

namespace Api::Protocol
{

void RegisterProtocolTypes(Lib::Engine::TypeTable& types)
{
    using namespace Mechanic;
    using namespace Mechanic::Battle;
    using namespace Mechanic::Battle::Impl::Shared;
    using Battle::Model::BattlePlayerFinishData;

    for (auto& call : Message::CALLS.Members())
        call.Register(types);
    for (auto& event : Message::EVENTS.Members())
        event.Register(types);

    // input
    types.Add<Inventory::Model::AbilityActionEnum>();
    types.Add<Inventory::Model::AbilityActionEventEnum>();
    types.Add<Component::Commands::AbilityEvent>();
    types.Add<Component::Commands::FiredConsumable>();
    types.Add<Component::Commands::CommandsSnapshot>();
    types.Add<Component::Spectation::ScrollDirection>();

    // before the battle
    types.Add<Deploy::Model::StartPositionInfo>();
    types.Add<Deploy::Model::DeploySettings::TeammateState>();
    types.Add<Deploy::Model::DeploySettings>();
    types.Add<Battle::Model::BattleSettings>();

    // the fighter's things
    types.Add<Configs::Consumables::ConsumableFamily>();
    types.Add<Component::Inventory::EquippedInventoryItem>();
    types.Add<Component::Inventory::EquippedItems>();
    types.Add<Component::Inventory::Card>();
    types.Add<Component::Inventory::ConsumableSlot>();
    types.Add<BattleInventoryData>();
    types.Add<Configs::StatConfig::ModifierOperation>();
    types.Add<App::Settings::Resource::ItemDiff>();

    // players and results
    types.Add<Component::Identity>();
    types.Add<PlayerBattleState>();
    types.Add<Battle::Model::BattleViewType::PlayerType>();
    types.Add<Profile::Model::CharacterProfile>();
    types.Add<App::Settings::Resource::TeammateColor>();
    types.Add<Impl::Server::BattlePlayerInfo>();
    types.Add<Impl::Shared::System::BattleReward>();
    types.Add<BattlePlayerFinishData::MatchResult>();
    types.Add<BattlePlayerFinishData::Human>();
    types.Add<BattlePlayerFinishData>();
}

}
