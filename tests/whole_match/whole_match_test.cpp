/*
 * Plays matches to their end, for single fighters and for squads of three, and keeps account of
 * the loot. Every identity seen on the ground is remembered, and in the end each must either have
 * been collected or still lie there.
 */
#include "tests/whole_match/whole_match_test.h"

#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/base/random.h"
#include "engine/ecs/query.h"
#include "engine/loop/clock.h"
#include "server/world/battle_services.h"
#include "tests/support/staged/client.h"
#include "tests/support/staged/match_world.h"

#include <algorithm>
#include <set>
#include <string>
#include <vector>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using namespace Lib::Engine;

namespace
{

struct LootCounter final : Impl::Server::NoBattleStatistics
{
    void LootCollected(const Impl::Server::ActorInfo&, LootId, bool, const Impl::Server::ActorInfo&) override
    {
        ++Taken;
    }

    int Taken = 0;
};

}

TEST_F(WholeMatch, EndsAndLosesNoItem)
{
    for (int squadCapacity : {1, 3})
    {
        SCOPED_TRACE(squadCapacity);
        Random::Reseed(1);
        LootCounter statistics;
        Client client;
        Match match({.SquadCapacity = squadCapacity, .Humans = 4}, *Graph, statistics);
        auto& battle = match.Battle();
        battle.AddPlayerBattleHandler(IdOfPlayer(0), client);

        // Includes disabled loot, which would otherwise seem lost.
        ECS::Query ground = battle.Entities()
                                .MakeQuery()
                                .All<Loot::LootComponent, Space::TransformComponent, Identity>()
                                .IncludeDisabled();
        std::set<std::uint32_t> appeared;
        for (int tick = 0; !match.IsOver(); ++tick)
        {
            // Limits the match to 500 seconds of its own time, so that one that never ends fails
            // instead of hanging.
            ASSERT_LT(tick * Clock::FixedStep(), 500);
            match.Tick();
            client.TakeNews();
            ground.ForEach([&](Identity& loot) { appeared.insert(loot.Value); });
        }

        // Without a few collected items the balance below would prove little. If 10 appeared and 7
        // were taken, 3 must still lie there, and the registry must find each of them under its
        // identity.
        EXPECT_GT(statistics.Taken, 5);
        EXPECT_EQ(statistics.Taken + ground.Count(), std::ssize(appeared));
        ground.ForEach(
            [&](Entity entity, Identity& loot) { EXPECT_EQ(battle.Services().LootRegistry.Find(loot.Value), entity); });
    }
}

}
