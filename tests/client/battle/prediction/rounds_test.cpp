#include "engine/scene/scene_search.h"
#include "tests/client/battle/prediction/rehearsal_test.h"
#include "ui/modals/modal_manager.h"

using Rounds = RehearsalTest;

// With all screens. The sanitizers see what outlives its battle.
TEST_F(Rounds, ThreeBattlesLeaveNothingBehind)
{
    using namespace Lib::Engine;
    using UI::ModalWindows::ModalManager;
    std::vector<int> nodesInMenus;
    for (int round = 0; round < 3; ++round)
    {
        Enter();
        Stage->AddActor("boar", "Boar", {0, 2}, true);
        Stage->AddLoot("IronHelmet", {4, 0});
        Stage->Cast(Rehearsal::Stage::Me, "ShortSword", {0, 1}, 0.2);
        Run(45);

        Facade().Abandon();
        PlayUntil([] { return Rehearsal::Stage::ObstacleToOpening().empty() && !LoadingScreenView::IsShown(); });
        PlayUntil([] { return MetaFacade::Current().IsPlayerStoreInitialized(); });
        // an offer's banner comes sooner or later
        ModalManager::Instance().RestrictAllowedPopupsTo({});
        ModalManager::Instance().HideAll();
        Run(60);
        EXPECT_EQ(ECS::World::Default(), nullptr);
        VisitAllNodes(true, [&, &nodes = nodesInMenus.emplace_back()](auto&) { return ++nodes < 0; });
    }
    EXPECT_EQ(nodesInMenus[2], nodesInMenus[1]);
}
