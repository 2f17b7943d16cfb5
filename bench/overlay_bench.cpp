// What lies over the battle at 1920 x 1080: the real client watches 30 fighters, 40 monsters and 20 items, of which 10,
// 15 and all are on the screen, and 30 hits in each second.

#include "bench/allocations.h"
#include "bench/staged_client.h"
#include "client/battle/world/camera_proxy.h"
#include "client/presentation/loot/loot_icon_systems.h"
#include "client/presentation/panels/stats_panel_proxies.h"
#include "engine/assets/living_objects.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "tests/support/own_folders.h"
#include "tests/support/rehearsal/thumbs.h"

#include <glm/geometric.hpp>

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Client;
using Rehearsal::Stage;
using Cost = StagedClient::Cost;

namespace
{

constexpr int FramesPerSecond = 60;
constexpr int Items = 20;
// Names of root nodes. SwitchOverlays and MeasureDraws find the canvases by them, so a renamed
// node would silently drop out of the measurement.
constexpr const char* Overlays[] = {"Panels", "Texts", "LootIcons", "Arrows"};
const char* const Monsters[] = {"Boar", "Wolf", "Spider", "Zombie", "Golem"};

StagedClient client(1.0 / FramesPerSecond);
bool allHold = true;

void Bar(const char* what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what, figure, limit, unit);
}

// South of the screen stands a teammate, so that the player knows of those around him too.
class Crowd
{
public:
    explicit Crowd(Stage& stage) : _stage(stage)
    {
        // With the player these make 30 fighters, and the nine that are seen make ten with him.
        // The last one, the teammate, gets column 19 and so stands at (-1.25, -45).
        for (int i = 0; i < 29; ++i)
        {
            const auto name = "fighter" + std::to_string(i);
            stage.AddFighter(name, {.Name = name, .IsTeammate = i == 28}, PlaceOf(i, 9, 0));
            Add(name, i < 9);
        }
        for (int i = 0; i < 40; ++i)
        {
            const auto name = "monster" + std::to_string(i);
            stage.AddActor(name, Monsters[i % 5], PlaceOf(i, 15, 3), false);
            Add(name, i < 15);
        }
        // all in reach, and nothing that he would take by himself
        stage.Dress(Stage::Me, "WingedHelmet");
        // Five columns and four rows, 0.8 apart and centred on the origin: x runs from -1.6 to 1.6
        // and y from -1.2 to 1.2, so the corners are 2 units away.
        for (int i = 0; i < Items; ++i)
            stage.AddLoot(i % 2 ? "IronHelmet" : "LeatherCap", {i % 5 * 0.8f - 1.6f, i / 5 * 0.8f - 1.2f});
    }

    // Every second frame somebody is hit; in the next round he is healed.
    Cost FightForAFrame()
    {
        // With 24 victims, frames 0 to 46 take 40 from each in turn and frames 48 to 94 give it
        // back. Health therefore returns to its start every 96 frames, and the fight can go on for
        // as long as a measurement needs.
        if (const int hit = _frame++; hit % 2 == 0)
        {
            const auto count = static_cast<int>(_victims.size());
            _stage.Hurt(_victims[hit / 2 % count], hit / 2 / count % 2 == 0 ? 40 : -40, hit % 10 == 0);
        }
        return client.Frame();
    }

    // The machine is shared, so the cheapest second counts.
    double CheapestFrame()
    {
        double least = 1e9;
        for (int round = 0; round < 6; ++round)
        {
            // Adds up a sixtieth of each frame's processor time, which makes it the mean of one
            // second; the least of six such means is returned.
            double sum = 0;
            for (int i = 0; i < FramesPerSecond; ++i)
                sum += FightForAFrame().Processor / FramesPerSecond;
            least = std::min(least, sum);
        }
        return least;
    }

private:
    static Vector2 PlaceOf(int i, int seen, float row)
    {
        // Both groups count their columns from zero, eight to a row. Fighter 8 is the ninth seen
        // and begins the second row at (-8.75, 4.5); fighter 9 is the first unseen and stands at
        // (-8.75, -40), with later rows farther south.
        const int column = i < seen ? i : i - seen;
        return {column % 8 * 2.5f - 8.75f, i < seen ? 2 + row + column / 8 * 2.5f : -40 + row - column / 8 * 2.5f};
    }

    void Add(const std::string& name, bool isSeen)
    {
        // Those off the screen are never hit, so all 30 hits of a second have something to show.
        if (isSeen)
            _victims.push_back(name);
    }

    Stage& _stage;
    std::vector<std::string> _victims;
    int _frame = 0;
};

void SwitchOverlays(bool isOn)
{
    // Answering false lets the visit go on, which is needed because several canvases have to be
    // found.
    VisitAllNodes(true, [&](const SceneNode& node) {
        if (!node.Parent() && std::ranges::count(Overlays, node.Name()))
            node.FindComponent<Canvas>()->Node().SetActive(isOn);
        return false;
    });
}

std::vector<StatsPanelProxy*> AllPanels()
{
    std::vector<StatsPanelProxy*> panels;
    FindAll(panels);
    return panels;
}

bool IsOnScreen(const StatsPanelProxy& panel)
{
    const auto area = panel.GetTransform().Position();
    // A panel whose position lies less than 200 pixels outside still counts as seen, since part of
    // it may reach in: x = -150 is on the screen, x = -200 is not.
    return area.x > -200 && area.x < Screen::Width + 200.f && area.y > -200 && area.y < Screen::Height + 200.f;
}

// in pixels
float FarthestPanel()
{
    auto& camera = *FindFirst<CameraProxy>()->Camera;
    float farthest = 0;
    for (auto* panel : AllPanels())
    {
        // Projects the actor's place into pixels, the unit of the panel's own position, so the
        // distance shows how far the panel lags behind.
        const auto point =
            camera.WorldToScreenPoint(panel->Node().FindComponent<InterfaceToWorldProxy>()->Value->Position());
        if (IsOnScreen(*panel))
            farthest = std::max(farthest, glm::distance(Vector2(point), Vector2(panel->GetTransform().Position())));
    }
    return farthest;
}

void MeasureWalk(Crowd& crowd)
{
    Rehearsal::Thumbs thumbs({});
    auto walk = [&](int frames) {
        double allocations = 0;
        for (int frame = 0; frame < frames; ++frame)
        {
            // Three radians per second make a full circle in about 2.1 seconds, so the player
            // keeps turning but stays near the crowd.
            const float angle = static_cast<float>(Clock::Now()) * 3;
            thumbs.Walk({std::cos(angle), std::sin(angle)});
            allocations += crowd.FightForAFrame().Allocations;
        }
        return allocations;
    };
    // Twenty seconds whose allocations are thrown away, so that buffers can reach their final
    // size. The layouts are read only afterwards for the same reason.
    walk(1200);
    const auto layouts = CurrentCanvasStatistics().Layouts;
    Bar("1,000 frames: allocations", walk(1000), 0);
    Bar("the same: layouts", static_cast<double>(CurrentCanvasStatistics().Layouts - layouts), 0);

    // A loop of its own, because FarthestPanel fills a vector and would spoil the count of
    // allocations above.
    float farthest = 0;
    for (int frame = 0; frame < 200; ++frame)
    {
        walk(1);
        farthest = std::max(farthest, FarthestPanel());
    }
    Bar("a panel's distance from its actor, walking and turning", farthest, 1, "pixels");
}

// The system runs alone, since the server asks the same scene.
void MeasureSight()
{
    auto& sight = *ECS::World::Default()->FindSystem<System::UpdateLootIconVisibilitySystem>();
    const auto before = CollisionScene2D::Main().QueryCount();
    for (int frame = 0; frame < FramesPerSecond; ++frame)
        sight.Update();
    const auto rays = static_cast<double>(CollisionScene2D::Main().QueryCount() - before);
    // The limit allows 200 rays in these 60 frames: 200 / 60 / 20 is 1/6, one ray per icon in
    // every sixth frame.
    Bar("sight rays per frame and icon in reach", rays / FramesPerSecond / Items, 1 / 6.0);
}

// of these canvases alone
void MeasureDraws(Crowd& crowd)
{
    // Collected before any is disabled, so that the list of enabled canvases doesn't change under
    // the loop, and kept so that just these are enabled again at the end.
    std::vector<Canvas*> others;
    for (auto* canvas : Canvas::AllEnabled())
        if (canvas->IsRoot() && !std::ranges::count(Overlays, canvas->Node().Name()))
            others.push_back(canvas);
    for (auto* canvas : others)
        canvas->SetEnabled(false);

    int most = 0;
    for (int frame = 0; frame < FramesPerSecond; ++frame)
    {
        crowd.FightForAFrame();
        most = std::max(most, CurrentCanvasStatistics().Draws);
    }
    Bar("draw calls", most, 60);

    // The draws of the last frame of the fight. Nothing may advance the battle until the redraw
    // below, or the difference would no longer come from the hidden panels alone.
    const int all = CurrentCanvasStatistics().Draws;
    std::vector<StatsPanelProxy*> unseen = AllPanels();
    std::erase_if(unseen, [](auto* panel) { return IsOnScreen(*panel); });
    for (auto* panel : unseen)
        panel->Node().SetActive(false);
    DrawFrameNow();
    // AllPanels leaves out the panels that were just made inactive, so they are added back for the
    // total.
    std::printf("%zu panels, %zu of them off the screen\n", AllPanels().size() + unseen.size(), unseen.size());
    Bar("those of panels off the screen", all - CurrentCanvasStatistics().Draws, 0);

    for (auto* panel : unseen)
        panel->Node().SetActive(true);
    for (auto* canvas : others)
        canvas->SetEnabled(true);
}

std::pair<int, int> CountNodesAndMaterials()
{
    int nodes = 0;
    // The comma counts the node and then yields false, which keeps the visit going.
    VisitAllNodes(true, [&](const SceneNode&) { return ++nodes, false; });
    return {nodes, static_cast<int>(std::ranges::count_if(
                       LivingObjects(), [](auto* object) { return dynamic_cast<Material*>(object); }))};
}

void MeasureGrowth(Stage& stage)
{
    auto comeAndGo = [&](int actors) {
        // Waves of 40 under the same 40 names: 1,000 actors are 25 waves and 9,000 are 225.
        for (int wave = 0; wave < actors / 40; ++wave)
        {
            for (int i = 0; i < 40; ++i)
            {
                const auto name = "passer" + std::to_string(i);
                stage.AddActor(name, Monsters[i % 5], {i % 8 * 2 - 7, i / 8 * 2 + 2}, false);
                stage.GiveStatus(name, "Poison", 5);
            }
            // the first ones until all have been heard at once: whether others are hangs on when snapshots come
            for (int frame = 0; frame < (wave == 0 ? 2 * FramesPerSecond : 12); ++frame)
                client.Frame();
            stage.Clear();
            for (int frame = 0; frame < 12; ++frame)
                client.Frame();
        }
        // until the last effects have faded
        for (int frame = 0; frame < 10 * FramesPerSecond; ++frame)
            client.Frame();
        return CountNodesAndMaterials();
    };
    // Removes the crowd first, so both counts are taken on an emptied stage. The crowd's victims
    // are gone from here on, and it can't fight any more.
    stage.Clear();
    // The two run from left to right, so the second count comes after 10,000 actors in total. What
    // the first 1,000 left for reuse is in both and cancels out.
    const auto few = comeAndGo(1000), many = comeAndGo(9000);
    Bar("after 10,000 actors against 1,000: other nodes", std::abs(many.first - few.first), 0);
    Bar("the same: materials", std::abs(many.second - few.second), 0);
}

void Measure()
{
    using Mechanic::Settings::Model::GraphicsQualityTier;
    App::Client::ClientApp::Instance().Settings.GraphicsQuality.SetValue(GraphicsQualityTier::Low);
    const auto stage = client.OpenStage({});
    LeaveOutDrawing(false);

    SwitchOverlays(false);
    Crowd crowd(*stage);
    // The result is dropped: 360 frames let the scene settle before the measured ones, and the
    // same happens again after the switch.
    crowd.CheapestFrame();
    const double without = crowd.CheapestFrame();
    SwitchOverlays(true);
    crowd.CheapestFrame();
    const double with = crowd.CheapestFrame();
    std::printf("a frame takes %.1f ms of all cores, without them %.1f ms\n", with * 1000, without * 1000);
    // Icons of loot don't come back with their canvas, so the two can't take turns. The machine's own changes in
    // between make it 1.03 to 1.41.
    Bar("frame time against the same scene without them", with / without, 1.5, "times");

    MeasureSight();
    MeasureDraws(crowd);
    // The walk and the growth look at allocations, layouts, nodes and materials, so they can do
    // without drawing. The frame times and draw calls above can't.
    LeaveOutDrawing(true);
    MeasureWalk(crowd);
    MeasureGrowth(*stage);
}

}

int main()
{
    const OwnFolders folders;
    LeaveOutDrawing(true);
    // Allocations in a frame's cost are counted with this function, so they are those of the
    // calling thread and not of workers.
    client.Start([] { return double(ThreadAllocationCount); });
    Screen::Width = 1920;
    Screen::Height = 1080;
    Measure();
    StagedClient::Quit();
    return allHold ? 0 : 1;
}
