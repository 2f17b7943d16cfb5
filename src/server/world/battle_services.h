/*
 * Holds together the objects that a battle's systems share, so that they are built in one go and
 * handed on by reference. The order of declaration is the order of construction, whatever the
 * initializer list says. Moving a member above one that it takes would give it an object that
 * doesn't exist yet.
 */
#pragma once

#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/loot/loot_position_setter.h"
#include "battle/match/loot/loot_registry.h"
#include "battle/match/statistics/statistics_data_provider.h"
#include "server/players/battle_player_info_mapper.h"
#include "server/players/identity_fabric_mapper.h"
#include "server/players/preload_analyzers.h"
#include "server/results/battle_pass_event_manager.h"
#include "server/results/battle_pass_handlers.h"
#include "server/results/battle_result_manager.h"
#include "server/results/human_player_guid_extractor.h"

#include <memory>

namespace Mechanic::Battle::Impl::Shared
{
class IVisibility;
}

namespace Mechanic::Battle::Impl::Server
{

// What one battle makes for its systems to share. Each member may use those above it.
struct BattleServices
{
    using BakedGraphProvider = Lib::Engine::Pathfinding::BakedGraphProvider;

    // Without a ground it takes that of the open map.
    BattleServices(BattleWorld& battle, IPlayerStateHolder& playerStates, const BakedGraphProvider* ground);

    // Null when the caller brought a ground, which then stays the caller's.
    const std::unique_ptr<BakedGraphProvider> OwnGround;
    // Bound once, to the caller's ground or to OwnGround, so it must stay below that.
    const BakedGraphProvider& Ground;
    const Loot::LootPositionSetter LootPositions;
    Loot::LootRegistry LootRegistry;
    Shared::CollidersFabric Areas;

    // Supplies the owner id with which Identities is constructed.
    IdentityFabricMapper OwnerIds;
    Shared::Component::IdentityFabric Identities;
    BattlePlayerInfoMapper PlayerInfos;
    MonsterPreloadAnalyzer MonsterPreloads;
    PlayerPreloadAnalyzer PlayerPreloads;
    StatisticsDataProvider StatisticsData;

    // The three handlers below and Results all take this same manager, so they work on one set of
    // events.
    BattlePassEventManager BattlePassEvents;
    const HumanPlayerGuidExtractor Humans;
    BattlePassLootExchangeHandler BattlePassLoot;
    BattlePassAbilityCastHandler BattlePassCasts;
    // Results takes this handler too, besides the events.
    BattlePassPlayerPlaceHandler BattlePassPlaces;
    BattleResultManager Results;

    // comes with its systems
    Shared::IVisibility* Visibility = nullptr;
};

}
