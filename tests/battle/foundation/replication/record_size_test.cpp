#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/replication/snapshot_interest.h"
#include "config/stats/player_config.h"
#include "tests/support/packets.h"

#include <gtest/gtest.h>

using namespace Lib::Engine::ECS::Serialization;
using namespace Mechanic::Battle::Impl::Shared;
using Lib::Engine::ECS::EntityManager;

// What a fighter costs in every snapshot. It changes when the wrong components go out.
TEST(RecordSizes, OfFightersDependOnWhoLooks)
{
    Mechanic::Battle::RegisterBattleComponents();
    auto& types = Mechanic::Battle::ReplicatedBattleTypes();
    auto create = [](EntityManager& entities) {
        Configs::PlayerConfig config;
        auto human = CreateHumanPlayerSubjectAtPosition(entities, config, config.Stats, {}, {}, 1).Entity;
        entities.Add<Component::Stats::InRealWorld>(human);
        entities.Add(human, Component::Stats::HumanPlayerId(0));
        return human;
    };
    auto createOwn = [&](EntityManager& entities) {
        auto own = create(entities);
        entities.Add<Component::Snapshot::TagMainPlayer>(own);
        return own;
    };
    EXPECT_EQ(Tests::RecordSize(types, {types, [](auto) { return true; }}, createOwn), 132u);
    EXPECT_EQ(Tests::RecordSize(types, System::ComponentSelections(types).Players, create), 123u);
}
