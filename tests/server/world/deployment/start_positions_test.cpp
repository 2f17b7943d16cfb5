#include "config/scenarios/scenario_config.h"
#include "server/world/deployment/start_positions_filter.h"
#include "tests/support/level_test.h"

#include <set>

namespace Mechanic::Battle::Impl::Server
{

using Lib::Engine::Guid;
using namespace App::Client::Shared::ABTesting;

class StartPositions : public LevelTest, public IDeploymentWorld
{
protected:
    StartPositions()
    {
        Zone.CurrentPosition = {600, 600};
        Zone.CurrentRadius = 100;
    }

    // C, M and E are the rings; each marker lies 10 farther from the centre than the one before
    static void AddMarkers(std::string_view rings)
    {
        for (std::size_t i = 0; i < rings.size(); i++)
            NodeAt({600 + 10 * i, 600})
                .AddComponent<Shared::PlayerStartPositionBehaviour>()
                ->Set(PlayerStartPositionType(std::string_view("EMC").find(rings[i])), 4, {rings[i]});
    }

    const Shared::Configs::ScenarioConfig& GetScenarioConfig() override { return Scenario; }
    const Shared::Component::DeathZone::DeathZone& GetDeathZone() override { return Zone; }
    bool IsPlayerSpawned(const Guid& player) override { return player == Ann; }

    Shared::Configs::ScenarioConfig Scenario;
    Shared::Component::DeathZone::DeathZone Zone{};
    const Guid Ann = Guid::New(), Ben = Guid::New();
};

TEST_F(StartPositions, AreOfferedByRingFromDeepInTheCircle)
{
    const struct
    {
        const char* Markers;
        // from the centre outwards; one alone is for all rings
        std::vector<int> Quotas;
        float Radius;
        const char* Offered;
    } cases[] = {
        {"EEEMMMCCC", {1, 2, 1}, 100, "CMME"},
        {"CMMMEE", {2, 1, 1}, 100, "CMME"}, // what is left goes to the next ring
        {"EEEEE", {1, 1, 1}, 100, "EEE"},   // also past rings without markers
        {"EMMC", {1, 1, 1}, 40, "MME"},     // exactly 20 from the edge counts
        {"MMMMC", {3}, 50, "MMM"},
        {"EMC", {0, 0, 0}, 100, "EMC"}, // never nothing
        {"", {1, 1, 1}, 100, "Fake point name 0"},
    };
    for (auto& c : cases)
    {
        OpenEmptyMap();
        AddMarkers(c.Markers);
        Zone.CurrentRadius = c.Radius;
        Scenario.SelectStartPositionsByType = c.Quotas.size() == 3;
        Scenario.MaxAvailableStartPositions = Scenario.MaxAvailableCenterStartPositions = c.Quotas.front();
        Scenario.MaxAvailableMiddleStartPositions = c.Quotas[c.Quotas.size() / 2];
        Scenario.MaxAvailableEdgeStartPositions = c.Quotas.back();
        StartPositionsLocalStorage storage(nullptr);
        StartPositionProvider provider(*this, storage);

        std::string offered;
        for (auto id : provider.StartPositions())
            offered += provider.GetPositionNameById(id);
        EXPECT_EQ(offered, c.Offered) << c.Markers;
        EXPECT_EQ(std::set(provider.StartPositions().begin(), provider.StartPositions().end()).size(),
                  provider.StartPositions().size());
    }
}

TEST_F(StartPositions, CountWhoHasDeployed)
{
    AddMarkers("CE");
    StartPositionsLocalStorage storage(nullptr);
    StartPositionProvider provider(*this, storage);
    StartPositionCounter counter(provider);
    ABTestingContext flags;
    FeatureSwitcher features(flags);
    Deploy::Model::DeploySettings screen;
    screen.StartPositionIdToInfo = StartPositionsFilter(features, provider, counter).GetFilteredPositions(Ann);
    screen.Teammates = std::vector<Deploy::Model::DeploySettings::TeammateState>(2);
    screen.Teammates->front().Guid = Ben;
    screen.PlayerGuid = screen.Teammates->back().Guid = Ann;

    counter.RegisterPositionSelection(Ann, 0);
    counter.RegisterPositionSelection(Ann, 1);
    EXPECT_FALSE(counter.TryGetDeployInfo(Ann));
    counter.RegisterDeployed(Ann, true);
    // too late
    counter.RegisterPositionSelection(Ann, 0);
    EXPECT_EQ(counter.TryGetDeployInfo(Ann).value().PointId, 1);

    UpdateStartPositionsPlayerDeployedCount(screen, counter, *this);
    EXPECT_EQ(screen.StartPositionIdToInfo->At(0).PlayersDeployed, 0);
    EXPECT_EQ(screen.StartPositionIdToInfo->At(1).PlayersDeployed, 1);
    EXPECT_EQ(screen.GetCurrentPlayer()->SelectedPoint, 1);
    EXPECT_EQ(screen.Teammates->front().SelectedPoint, -1);

    // bots don't count
    counter.RegisterPositionSelection(Ben, 0);
    counter.RegisterDeployed(Ben, false);
    for (int draw = 0; draw < 20; draw++)
        EXPECT_EQ(counter.GetRandomPointIdWithoutHuman(), 0);
    EXPECT_EQ(provider.GetStartPositionIdFarthestFromDeathZone(std::array{1, 0}), 0);
}

TEST_F(StartPositions, AreHandedOutOneByOneInTheSlowerGameplay)
{
    AddMarkers("EEE");
    StartPositionsLocalStorage storage(nullptr);
    StartPositionProvider provider(*this, storage);
    StartPositionCounter counter(provider);
    ABTestingContext flags({std::string(ABFlags::SLOWER_GAMEPLAY)});
    FeatureSwitcher features(flags);
    StartPositionsFilter filter(features, provider, counter);
    counter.RegisterPositionSelection(Ben, 1);

    std::vector<float> places;
    for (auto& player : {Ann, Ann, Ben, Ann, Ann})
        for (auto& [id, position] : filter.GetFilteredPositions(player))
            places.push_back(position.Coords.x);
    EXPECT_EQ(places, std::vector<float>({620, 610, 610, 600, 620}));
}

}
