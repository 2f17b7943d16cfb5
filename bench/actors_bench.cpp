// What fighters, monsters and their effects cost on the screen, at 1280 x 720 on Low. The real client watches a staged
// battle; the steps of a frame in which the server works are left out of all figures.

#include "battle/foundation/components/casting_components.h"
#include "battle/match/loot/loot_drop_components.h"
#include "bench/allocations.h"
#include "bench/staged_client.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "client/presentation/equipment/equipment_proxy.h"
#include "engine/assets/baked_asset.h"
#include "engine/assets/content_loads.h"
#include "engine/device/screen.h"
#include "engine/particles/particle_placer.h"
#include "engine/particles/particle_system.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/render_statistics.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_search.h"
#include "tests/support/own_folders.h"

#include <glm/geometric.hpp>

#include <numeric>

using namespace Lib::Engine;
using Rehearsal::Stage;
using Cost = StagedClient::Cost;

namespace
{

constexpr double FrameSeconds = 1 / 60.0;
constexpr int Round = 120; // frames in which everybody strikes once

const char* const Weapons[] = {"GreatSword", "HuntingBow", "AshStaff", "ShortSword", "WoodenClub"};
const char* const Wings[] = {"BatWings", "SparrowWings", "PaperWings", "FalconWings", "DragonWings"};
const char* const Sets[][3] = {{"IronHelmet", "IronCuirass", "IronGreaves"},
                               {"LeatherCap", "LeatherJerkin", "LeatherBoots"},
                               {"ClothHood", "ClothShirt", "ClothTrousers"},
                               {"WingedHelmet", "WingedCuirass", "WingedGreaves"},
                               {"StuddedCap", "StuddedJerkin", "StuddedBoots"}};
const char* const Monsters[][2] = {
    {"Boar", "Slam"}, {"Wolf", "Bite"}, {"Zombie", "ChargedStrike"}, {"Spider", "Web"}, {"Golem", "HeavySlam"}};

bool allHold = true;

void Bar(const char* what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what, figure, limit, unit);
}

StagedClient client(FrameSeconds);

Cost Frame() { return client.Frame(); }

void Pass(int frames)
{
    for (int frame = 0; frame < frames; ++frame)
        Frame();
}

// The machine is shared, so the cheapest round counts.
double CheapestMean(int rounds, int frames, const std::function<double()>& frame)
{
    double least = 1e9;
    for (int round = 0; round < rounds; ++round)
    {
        double sum = 0;
        for (int i = 0; i < frames; ++i)
            sum += frame();
        least = std::min(least, sum / frames);
    }
    return least;
}

// Of all particles together, in screens. A mesh counts as a quad.
double FilledByEffects()
{
    auto& camera = *Camera::Main();
    std::vector<ParticleSystem*> systems;
    FindAll(systems);
    float pixels = 0;
    for (auto* system : systems)
    {
        if (auto renderer = system->Node().FindComponent<Renderer>(); !renderer || !renderer->IsVisible())
            continue;
        const ParticlePlacer placer(*system, camera.GetTransform().Right(), camera.GetTransform().Up());
        for (auto& particle : system->Particles())
        {
            auto corners = placer.Quad(particle);
            for (auto& corner : corners)
                corner = camera.WorldToScreenPoint(corner);
            pixels += std::abs(glm::cross(corners[2] - corners[0], corners[3] - corners[1]).z) / 2;
        }
    }
    return double(pixels / (Screen::Width * Screen::Height));
}

struct Census
{
    int Nodes = 0;
    int Materials = 0; // that renderers have for themselves
    int Loads = ContentFileProvider::HeldLoads;

    Census()
    {
        VisitAllNodes(true, [&](const SceneNode& node) {
            ++Nodes;
            if (auto renderer = node.FindComponent<Renderer>())
                Materials += renderer->MaterialInUse(0) != renderer->SharedMaterial().Get();
            return false;
        });
    }
};

// Two rows of five fighters face each other; five monsters stand behind the northern one.
class Brawl
{
public:
    explicit Brawl(Stage& stage) : _stage(stage)
    {
        for (int i = 0; i < 10; ++i)
        {
            const Vector2 place((i + 2) % 5 * 4 - 8, i / 5 * 2.5f);
            const auto name = i == 0 ? Stage::Me : "fighter" + std::to_string(i);
            if (i > 0)
                stage.AddFighter(name, {.Name = name, .IsFemale = i % 2 == 1}, place);
            Dress(name, i);
            _cast.push_back({name, Weapons[i % 5], place, {0, i < 5 ? 2.5f : -2.5f}});
        }
        for (int i = 0; i < 5; ++i)
        {
            _cast.push_back({Monsters[i][0], Monsters[i][1], {i * 4 - 8, 5.5f}, {0, -3}});
            stage.AddActor(Monsters[i][0], Monsters[i][0], _cast.back().Place, false);
        }
    }

    void Dress(const std::string& name, int kit)
    {
        for (auto* item : {Sets[kit % 5][0], Sets[kit % 5][1], Sets[kit % 5][2], Weapons[kit % 5], Wings[kit % 5]})
            _stage.Dress(name, item);
    }

    // Each in his turn is healed, goes back to his place and strikes.
    Cost FightForAFrame()
    {
        using Mechanic::Battle::Impl::Shared::Component::Casting::CastingComponent;
        constexpr int turn = Round / 15;
        if (const int frame = _frame++ % Round; frame % turn == 0)
        {
            auto& [name, ability, place, way] = _cast[frame / turn];
            _stage.SetHealth(name, 1);
            _stage.Move(name, place);
            if (!_stage.Entities().Has<CastingComponent>(_stage.Find(name)))
                _stage.Cast(name, ability, way, 0.5);
        }
        return Frame();
    }

    double LeastOf(int rounds, double Cost::* figure)
    {
        return CheapestMean(rounds, Round, [&] { return FightForAFrame().*figure; });
    }

private:
    struct Role
    {
        std::string Name, Ability;
        Vector2 Place, Way;
    };

    Stage& _stage;
    std::vector<Role> _cast;
    int _frame = 0;
};

// The stage is a clearing of the real map, with props round it. Only the player stands there yet.
int CountTrianglesOfScenery()
{
    Pass(Round);
    auto player = FindFirst<Mechanic::Battle::Impl::Client::ControlMaterialProxy>();
    player->SetVisible(false);
    DrawFrameNow();
    return CurrentRenderStatistics().Triangles;
}

void MeasureFight(Brawl& brawl, int scenery)
{
    constexpr int frames = 1000;
    brawl.LeastOf(4, &Cost::Processor);

    const Census before;
    const auto programs = CurrentRenderStatistics().ProgramsCompiled;
    std::vector<double> filled;
    double allocations = 0;
    int triangles = 0;
    for (int frame = 0; frame < frames; ++frame)
    {
        allocations += brawl.FightForAFrame().Allocations;
        triangles = std::max(triangles, CurrentRenderStatistics().Triangles);
        filled.push_back(FilledByEffects());
    }
    std::ranges::sort(filled);

    const Census after;
    Bar("1000 frames of a fight: allocations", allocations, 0);
    Bar("the same: new materials", after.Materials - before.Materials, 0);
    Bar("the same: new nodes", after.Nodes - before.Nodes, 0);
    Bar("the same: compiled programs", double(CurrentRenderStatistics().ProgramsCompiled - programs), 0);
    std::printf("the map's scenery has %d triangles more\n", scenery);
    Bar("triangles over all passes", triangles - scenery, 125'000);
    Bar("area filled by effects, 99th percentile", filled[frames * 99 / 100], 1.5, "screens");
}

// They fight and stand still by turns, since the machine's own speed varies.
void MeasureFrameTime(Brawl& brawl)
{
    double fighting = 1e9, standing = 1e9, frame = 1e9;
    for (int turn = 0; turn < 5; ++turn)
    {
        fighting = std::min(fighting, brawl.LeastOf(1, &Cost::Processor));
        frame = std::min(frame, brawl.LeastOf(1, &Cost::OnIdleCores));
        Pass(Round);
        standing = std::min(standing, CheapestMean(1, Round / 2, [] { return Frame().Processor; }));
    }
    std::printf("a frame takes %.1f ms of all cores, standing still %.1f ms\n", fighting * 1000, standing * 1000);
    Bar("frame time against standing still", fighting / standing, 1.3, "times");
    Bar("frame time", frame * 1000, 20, "ms");
}

// The dearest of the frames in which the client hears of it and shows it, against the others about it.
double Hitch(Brawl& brawl, const std::function<void()>& happen)
{
    constexpr int frames = 16;
    auto costs = [&] {
        std::array<double, frames> each;
        std::ranges::generate(each, [&] { return brawl.FightForAFrame().Processor; });
        return each;
    };
    const auto before = costs();
    happen();
    const auto during = costs(), after = costs();
    return std::ranges::max(during) * 2 * frames /
           (std::reduce(before.begin(), before.end()) + std::reduce(after.begin(), after.end()));
}

void MeasureHitches(Stage& stage, Brawl& brawl)
{
    stage.AddActor("victim", "Boar", {0, -3}, false);
    Bar("the frame of the first death against the mean", Hitch(brawl, [&] { stage.Strike("victim", Stage::Me); }), 1.5,
        "times");
    Bar("the frame of a change of weapon against the mean", Hitch(brawl, [&] { stage.Dress("fighter1", "AshStaff"); }),
        1.5, "times");
    stage.Dress("fighter1", Weapons[1]);
}

int CountKnownFighters()
{
    std::vector<Mechanic::Battle::Impl::Client::EquipmentProxy*> views;
    FindAll(views);
    return static_cast<int>(views.size());
}

// They stand south of the screen, where a teammate sees them for the player, and by turns too far away for that: the
// machine's own speed varies by more than the bar allows.
void MeasureUnseenFighters(Stage& stage, Brawl& brawl)
{
    constexpr int count = 20, turns = 5, rounds = 2;
    auto nameOf = [](int i) { return "unseen" + std::to_string(i); };
    auto costAt = [&](int south) {
        for (int i = 0; i < count; ++i)
            stage.Move(nameOf(i), {i % 10 - 5, -south - i / 10});
        brawl.LeastOf(1, &Cost::Thread);
        return brawl.LeastOf(rounds, &Cost::Thread);
    };
    stage.AddFighter("teammate", {.Name = "teammate", .IsTeammate = true}, {5, -17});
    for (int i = 0; i < count; ++i)
    {
        stage.AddFighter(nameOf(i), {.Name = nameOf(i)}, {});
        brawl.Dress(nameOf(i), i);
    }

    double without = 1e9, with = 1e9;
    int unknown = 0;
    for (int turn = 0; turn < turns; ++turn)
    {
        without = std::min(without, costAt(60));
        const int others = CountKnownFighters();
        with = std::min(with, costAt(17));
        unknown = std::max(unknown, others + count - CountKnownFighters());
    }
    Bar("fighters of whom the client knows nothing", unknown, 0);
    std::printf("the main thread works %.2f ms, with the unseen %.2f ms\n", without * 1000, with * 1000);
    // 1.05 on a quiet machine, up to 1.21 where others use it
    Bar("main thread with 20 more fighters off the screen", with / without, 1.3, "times");
}

// Twenty at a time: the fighters step out of sight and back, as a server holds only so many.
Census LetActorsComeAndGo(Stage& stage, Brawl& brawl, int count)
{
    for (int wave = 0; wave < count / 20; ++wave)
    {
        auto forAll = [](const auto& direct) {
            for (int i = 0; i < 10; ++i)
                direct("unseen" + std::to_string(i), "monster" + std::to_string(i), i);
            Pass(24);
        };
        forAll([&](auto fighter, auto monster, int i) {
            stage.Move(fighter, {i - 5, -3});
            stage.AddActor(monster, Monsters[i % 5][0], {i * 2 - 9, -6}, false);
            // the pools of loot would grow with each rare drop
            stage.Entities().Set(stage.Find(monster), Mechanic::Battle::Impl::Server::Component::Loot::LootContainer{});
        });
        forAll([&](auto fighter, auto, int i) { brawl.Dress(fighter, i + wave); });
        forAll([&](auto, auto monster, int) { stage.Strike(monster, std::nullopt); });
        forAll([&](auto fighter, auto, int i) { stage.Move(fighter, {i - 5, -60}); });
        stage.Clear();
        Pass(24);
    }
    Pass(5 * Round);
    return {};
}

void MeasureGrowth(Stage& stage, Brawl& brawl)
{
    LeaveOutDrawing(true);
    const auto few = LetActorsComeAndGo(stage, brawl, 100), many = LetActorsComeAndGo(stage, brawl, 1900);
    Bar("after 2000 actors against 100: other nodes", std::abs(many.Nodes - few.Nodes), 0);
    Bar("the same: materials", std::abs(many.Materials - few.Materials), 0);
    Bar("the same: load handles", std::abs(many.Loads - few.Loads), 0);
}

void Measure()
{
    using Mechanic::Settings::Model::GraphicsQualityTier;
    App::Client::ClientApp::Instance().Settings.GraphicsQuality.SetValue(GraphicsQualityTier::Low);
    const auto opened = client.OpenStage({});
    auto& stage = *opened;
    LeaveOutDrawing(false);

    const int scenery = CountTrianglesOfScenery();
    Brawl brawl(stage);
    MeasureFight(brawl, scenery);
    MeasureFrameTime(brawl);
    MeasureHitches(stage, brawl);
    MeasureUnseenFighters(stage, brawl);
    MeasureGrowth(stage, brawl);
}

}

int main()
{
    const OwnFolders folders;
    BakedAsset::IsAlwaysAwaited = true;
    LeaveOutDrawing(true);
    client.Start([] { return double(ThreadAllocationCount); });
    Measure();
    StagedClient::Quit();
    return allHold ? 0 : 1;
}
