#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "engine/physics2d/collision_scene2d.h"
#include "server/players/player_battle.h"
#include "server/world/player_portal_system.h"
#include "tests/server/world/world_test.h"
#include "tests/support/staged/client.h"

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared;

TEST_F(WorldTest, AppliesInputInTheNextTick)
{
    Begin(1);
    auto fighter = Deploy(0);
    Run(0.2);
    auto before = PlaceOf(fighter);

    World->AcceptInput(IdOfPlayer(0), {41, {1, 0}, {}, {}});
    Run();
    EXPECT_GT(PlaceOf(fighter).x, before.x);
    EXPECT_EQ(World->Entities().Get<Component::Snapshot::LastAcknowledgedFrameComponent>(fighter).Value, 41);
}

TEST_F(WorldTest, KeepsTheSecondWeaponFromAChangedClient)
{
    using Mechanic::Inventory::Model::AbilityActionEnum;
    Begin(1);
    const auto fighter = Deploy(0);
    Client client;
    Impl::Server::PlayerBattle player(IdOfPlayer(0), client);
    player.UpdateBattle(*World, {});
    player.AcceptInput({41, {}, {{AbilityActionEnum::SwitchWeapon, {}, {}}}, {}});
    Run();
    EXPECT_TRUE(World->Entities().Get<Component::Inventory::EquippedItems>(fighter).SelectedPrimaryWeapon);
    player.RemoveBattle();
}

TEST_F(WorldTest, HasPortalsUntilAllHaveDeployed)
{
    Begin(1);
    ECS::Query portals = World->Entities().MakeQuery().All<Component::PlayerPortal::PlayerPortal>().IncludeDisabled();
    Deploy(0, 0);
    Run(2);
    EXPECT_EQ(portals.Count(), 3);

    World->PlayerPortalSystem().DestroyAllPortals();
    Run();
    EXPECT_EQ(portals.Count(), 0);
}

TEST_F(WorldTest, LeavesNothingBehind)
{
    auto hasColliders = [] { return Lib::Engine::CollisionScene2D::Main().OverlapsAny({600, 600}, 50, -1); };
    Client client;
    Begin(1);
    Deploy(0);
    World->AddPlayerBattleHandler(IdOfPlayer(0), client);
    Run();
    ASSERT_TRUE(hasColliders());

    World->Dispose();
    EXPECT_TRUE(World->IsDisposing());
    client.TakeSnapshotTraffic();
    Run();
    EXPECT_TRUE(World->IsDead());
    EXPECT_EQ(client.TakeSnapshotTraffic().Packets, 0);
    EXPECT_FALSE(hasColliders());

    // as at the process's end
    Begin(1);
    World->Dispose();
    BattleWorld::DestroyAll();
    Run();
    World->Dispose();
    EXPECT_TRUE(World->IsDead());
}

}
