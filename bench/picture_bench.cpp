// What a battle's frames cost at 1280 x 720: the real client, with HUD and sound, on a staged battle. Frames are not
// paced, and count until they are finished; the steps in which the server works are left out.
//
//     picture_bench [--short] [wood|shore|fight|tablet|tiers|streaming|memory]...
//
// The bars of time say what passes on eight idle cores. What has really passed stands above them.

#include "app/client/client_app.h"
#include "battle/foundation/components/casting_components.h"
#include "bench/allocations.h"
#include "bench/staged_client.h"
#include "client/presentation/ground/terrain_rt_manager.h"
#include "client/presentation/streaming/streaming_spatial_partition.h"
#include "engine/base/numbers.h"
#include "engine/render/camera.h"
#include "engine/render/camera_rig.h"
#include "engine/render/render_statistics.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/transform.h"
#include "tests/support/own_folders.h"
#include "tests/support/rehearsal/battle_controls.h"

#include <malloc.h>

#include <fstream>
#include <map>
#include <numeric>
#include <random>
#include <set>

using namespace Lib::Engine;
using namespace App::Client::Battle::Graphics;
using Mechanic::Settings::Model::GraphicsQualityTier;
using Rehearsal::Stage;
using Streaming::StreamingSpatialPartition;

namespace
{

constexpr int FramesPerSecond = 30;
int sceneFrames = 30 * FramesPerSecond;
bool allHold = true;

void Bar(const std::string& what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what.c_str(), figure, limit, unit);
}

double ResidentMegabytes()
{
    malloc_trim(0);
    std::ifstream pages("/proc/self/statm");
    double all = 0, resident = 0;
    pages >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

int CountNodes()
{
    int count = 0;
    VisitAllNodes(true, [&](const SceneNode&) { return ++count, false; });
    return count;
}

// What happens on the stage before each frame.
using Direction = std::function<void(int frame)>;

// He turns every few seconds, and so comes round to where he began.
Direction RunAbout(Stage& stage, Vector2 start, std::vector<Vector2> ways, int seconds)
{
    stage.MoveOnMap(Stage::Me, start);
    return [keys = std::make_shared<Rehearsal::Keys>(), ways, seconds](int frame) {
        keys->Walk(ways[frame / (seconds * FramesPerSecond) % ways.size()]);
    };
}

Direction Wood(Stage& stage)
{
    // Bushes tell him that he is hidden. Such texts are pooled, and the first use of each copy isn't running.
    constexpr int drinks = 4, framesPerDrink = 2 * FramesPerSecond;
    return [&stage, run = RunAbout(stage, {518, 586}, {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}, 4)](int frame) {
        run(frame);
        if (frame % framesPerDrink == 0 && frame < drinks * framesPerDrink)
            stage.Cast(Stage::Me, "Hourglass", {0, 1}, 0);
    };
}

Direction Shore(Stage& stage) { return RunAbout(stage, {659, 646}, {{0, 1}, {1, 1}, {-1, -1}, {0, -1}}, 4); }

// Ten fighters on the market square, with the storm in view. Each uses a weapon and two skills in every 4.5 s.
Direction Fight(Stage& stage)
{
    static constexpr const char* kits[][4] = {{"Barbarian", "GreatSword", "Whirlwind", "StunStrike"},
                                              {"Ranger", "HuntingBow", "ArrowVolley", "SniperShot"},
                                              {"Sorcerer", "AshStaff", "FireBall", "Armageddon"},
                                              {"Barbarian", "GreatSword", "Wrath", "Roll"},
                                              {"Sorcerer", "AshStaff", "PathOfFire", "HealingOrb"}};
    static constexpr int fighters = 10, framesPerTurn = 4;
    auto nameOf = [](int i) { return i == 0 ? Stage::Me : "fighter" + std::to_string(i); };
    auto placeOf = [](int i) { return Vector2(555 + (i + 2) % 5 * 3 - 6, i < 5 ? 536 : 542.5f); };

    stage.SetCircle({535, 525}, 34);
    for (int i = 1; i < fighters; ++i)
        stage.AddFighter(nameOf(i), {.Name = nameOf(i), .Class = kits[i % 5][0], .IsFemale = i % 2 == 1},
                         placeOf(i) - stage.Server.Origin());
    for (int i = 0; i < fighters; ++i)
        for (auto* item : {"IronHelmet", "IronCuirass", "IronGreaves", kits[i % 5][1]})
            stage.Dress(nameOf(i), item);

    return [&stage, nameOf, placeOf](int frame) {
        using Mechanic::Battle::Impl::Shared::Component::Casting::CastingComponent;
        for (int i = 0; i < fighters; ++i)
            stage.SetHealth(nameOf(i), 1);
        if (frame % framesPerTurn != 0)
            return;
        const int turn = frame / framesPerTurn, who = turn % fighters;
        stage.MoveOnMap(nameOf(who), placeOf(who));
        if (stage.Entities().Has<CastingComponent>(stage.Find(nameOf(who))))
            return;
        try
        {
            stage.Cast(nameOf(who), kits[who % 5][1 + (turn / fighters + who) % 3], {0, who < 5 ? 5 : -5}, 0.5);
        }
        catch (const InvalidOperationError&)
        {
            // he is stunned
        }
    };
}

struct Recording
{
    std::vector<StagedClient::Cost> Frames;
    std::vector<bool> SwitchesCells;
    int MostDraws = 0;
    int MostTriangles = 0;
    std::int64_t MostGroundPixels = 0;

    double Mean(double StagedClient::Cost::* figure, bool ofSwitchesOnly = false) const
    {
        double sum = 0, count = 0;
        for (std::size_t i = 0; i < Frames.size(); ++i)
            if (!ofSwitchesOnly || SwitchesCells[i])
                sum += Frames[i].*figure, ++count;
        return sum / count;
    }

    double Percentile(double StagedClient::Cost::* figure, double share) const
    {
        auto sorted = Frames;
        std::ranges::sort(sorted, {}, figure);
        return sorted[TruncTo<std::size_t>(share * double(sorted.size() - 1))].*figure;
    }
};

class Bench
{
public:
    explicit Bench(Direction (*scene)(Stage&), GraphicsQualityTier tier = GraphicsQualityTier::Low)
    {
        App::Client::ClientApp::Instance().Settings.GraphicsQuality.SetValue(tier);
        _stage = Client.OpenStage({});
        _direct = scene(*_stage);
        _partition = FindFirst<StreamingSpatialPartition>();
        _ground = FindFirst<TerrainRT::TerrainRTManager>();
        Record(FramesPerSecond);
    }

    ~Bench()
    {
        _direct = {};
        Client.LeaveBattle();
    }

    static inline StagedClient Client{1.0 / FramesPerSecond};

    Recording Record(int frames)
    {
        Recording made;
        for (int frame = 0; frame < frames; ++frame)
        {
            const auto cells = ShownCells();
            const auto blended = _ground->PixelsBlended();
            if (_direct)
                _direct(_frame++);
            made.Frames.push_back(Client.Frame());
            made.SwitchesCells.push_back(ShownCells() != cells);
            made.MostDraws = std::max(made.MostDraws, CurrentRenderStatistics().Draws);
            made.MostTriangles = std::max(made.MostTriangles, CurrentRenderStatistics().Triangles);
            made.MostGroundPixels = std::max(made.MostGroundPixels, _ground->PixelsBlended() - blended);
        }
        return made;
    }

    Recording RecordStandingStill()
    {
        _direct = {};
        Record(2 * FramesPerSecond);
        return Record(FramesPerSecond);
    }

    // Waiting for each pass slows the frame, so these times add up to more than it takes.
    void PrintPasses(int frames)
    {
        std::map<std::string_view, RenderStatistics::Row> sums;
        CurrentRenderStatistics().MeasuresTime = true;
        for (int frame = 0; frame < frames; ++frame)
        {
            Record(1);
            for (auto& row : CurrentRenderStatistics().Rows)
            {
                auto& sum = sums[row.Name];
                sum = {row.Name, sum.Draws + row.Draws, sum.Triangles + row.Triangles, sum.Seconds + row.Seconds};
            }
        }
        CurrentRenderStatistics().MeasuresTime = false;
        for (auto& [name, sum] : sums)
            std::printf("    %-26s %4d draws %7d triangles %7.2f ms\n", std::string(name).c_str(), sum.Draws / frames,
                        sum.Triangles / frames, sum.Seconds * 1e3 / frames);
    }

private:
    std::vector<bool> ShownCells() const
    {
        std::vector<bool> shown;
        for (auto& cell : _partition->Data().StreamingCells)
            shown.push_back(cell.Visible());
        return shown;
    }

    std::unique_ptr<Stage> _stage;
    Direction _direct;
    Ref<StreamingSpatialPartition> _partition;
    Ref<TerrainRT::TerrainRTManager> _ground;
    int _frame = 0;
};

using Cost = StagedClient::Cost;

void PrintTimes(const std::string& name, const Recording& run)
{
    std::printf("%s: %.1f ms a frame. Processor: %.1f ms of all cores; main thread %.1f ms, %.1f at the 99th "
                "percentile, %.1f at most\n",
                name.c_str(), run.Mean(&Cost::Passed) * 1e3, run.Mean(&Cost::Processor) * 1e3,
                run.Mean(&Cost::Thread) * 1e3, run.Percentile(&Cost::Thread, 0.99) * 1e3,
                run.Percentile(&Cost::Thread, 1) * 1e3);
}

Recording MeasureScene(Bench& bench, const std::string& name, double mostMilliseconds, double mostOnMainThread,
                       int mostDraws, int mostTriangles)
{
    const auto run = bench.Record(sceneFrames);
    PrintTimes(name, run);
    bench.PrintPasses(FramesPerSecond);
    Bar(name + ": mean frame", run.Mean(&Cost::OnIdleCores) * 1e3, mostMilliseconds, "ms");
    Bar(name + ": main thread", run.Mean(&Cost::Thread) * 1e3, mostOnMainThread, "ms");
    Bar(name + ": 99th percentile", run.Percentile(&Cost::OnIdleCores, 0.99) * 1e3, 40, "ms");
    Bar(name + ": longest frame", run.Percentile(&Cost::OnIdleCores, 1) * 1e3, 80, "ms");
    Bar(name + ": draws", run.MostDraws, mostDraws);
    Bar(name + ": triangles", run.MostTriangles, mostTriangles);
    return run;
}

// Processor time doesn't tell of a thread that sleeps. Where nothing is drawn, the main thread has nobody to wait for,
// and others on the machine don't hold it up for long in every frame.
double LeastWait(Bench& bench)
{
    LeaveOutDrawing(true);
    const auto run = bench.Record(10 * FramesPerSecond);
    LeaveOutDrawing(false);
    double least = 1e9;
    for (auto& frame : run.Frames)
        least = std::min(least, frame.Passed - frame.Thread);
    return least;
}

void MeasureWood()
{
    Bench bench(Wood);
    const auto run = MeasureScene(bench, "wood", 1000 / 60., 3, 250, 100'000);
    Bar("a frame that switches cells, against the mean, on the main thread",
        run.Mean(&Cost::Thread, true) / run.Mean(&Cost::Thread), 1.2, "times");

    Bar("the main thread waits in each frame", LeastWait(bench) * 1e3, 2, "ms");

    auto& drawn = CurrentRenderStatistics();
    const auto nodes = CountNodes();
    const auto textures = drawn.TexturesMade, programs = drawn.ProgramsCompiled;
    const int frames = sceneFrames * 10 / 9;
    Bar("allocations while running", bench.Record(frames).Mean(&Cost::Allocations) * frames, 0);
    Bar("new nodes, textures and programs while running",
        double(CountNodes() - nodes + drawn.TexturesMade - textures + drawn.ProgramsCompiled - programs), 0);

    auto& texture = *GlobalShaderValues().GetTexture(ShaderPropertyId("_TerrainRT"));
    Bar("ground blended in a frame of running",
        100. * double(run.MostGroundPixels) / (texture.Width() * texture.Height()), 2, "%");
    Bar("ground blended in a frame of standing", double(bench.RecordStandingStill().MostGroundPixels), 0, "pixels");
}

void MeasureShore()
{
    Bench bench(Shore);
    MeasureScene(bench, "shore", 1000 / 60., 3, 250, 100'000);
}

void MeasureFight()
{
    Bench bench(Fight);
    MeasureScene(bench, "fight", 1000 / 40., 6, 450, 140'000);
    Bar("memory in the fight, with its server", ResidentMegabytes(), 700, "MB");
}

// A tablet has fewer pixels, but as much ground is in the picture from side to side, and a third more of it from top to
// bottom, with all its triangles. So a fight there may cost somewhat more.
void MeasureTablet()
{
    constexpr int framesOfFight = 4 * FramesPerSecond; // then it begins anew
    const Vector2 phone{Screen::Width, Screen::Height};

    Bench bench(Fight);
    auto secondsAt = [&](Vector2 size) {
        Screen::Width = size.x, Screen::Height = size.y;
        bench.Record(FramesPerSecond); // its textures are made
        return bench.Record(framesOfFight).Mean(&Cost::OnIdleCores);
    };
    std::vector<double> ratios(std::max(sceneFrames / 90, 3));
    std::ranges::generate(ratios, [&] {
        const double onPhone = secondsAt(phone), onTablet = secondsAt({1024, 768});
        std::printf("fight: %.2f ms at 1280 x 720, %.2f ms at 1024 x 768\n", onPhone * 1e3, onTablet * 1e3);
        return onTablet / onPhone;
    });
    std::ranges::sort(ratios);
    Bar("fight at 1024 x 768 against 1280 x 720", ratios[ratios.size() / 2], 1.15, "times");
    Screen::Width = phone.x, Screen::Height = phone.y;
}

void MeasureTiers()
{
    using enum GraphicsQualityTier;
    for (auto [tier, name] :
         {std::pair(VeryLow, "VeryLow"), {Medium, "Medium"}, {Good, "Good"}, {VeryGood, "VeryGood"}})
        for (auto [scene, place] : {std::pair(&Wood, "wood"), {&Shore, "shore"}, {&Fight, "fight"}})
        {
            Bench bench(scene, tier);
            PrintTimes(std::string(place) + " on " + name, bench.Record(sceneFrames / 10));
            bench.PrintPasses(FramesPerSecond / 3);
        }
}

std::multiset<std::tuple<std::string, float, float>> LentCopies()
{
    std::vector<Renderer*> renderers;
    FindNode("StreamingObjectsRoot")->FindComponentsBelow(renderers);
    std::multiset<std::tuple<std::string, float, float>> lent;
    for (auto* renderer : renderers)
        if (const auto place = renderer->GetTransform().Position(); renderer->IsOn())
            lent.emplace(renderer->Name().substr(0, renderer->Name().find('(')), place.x, place.z);
    return lent;
}

void MeasureStreaming()
{
    Bench bench([](Stage&) { return Direction(); });
    const auto fresh = LentCopies();
    const auto nodes = CountNodes();

    auto& camera = Camera::Main()->GetTransform();
    const Vector3 start = camera.Position();
    camera.Node().FindComponent<CameraRig>()->Source = nullptr;
    FindFirst<TerrainRT::TerrainRTManager>()->Rendering = false;
    LeaveOutDrawing(true);

    std::mt19937 random(1);
    auto within = [&](float reach) { return std::uniform_real_distribution(-reach, reach)(random); };
    for (int move = 0; move < 10'000; ++move)
    {
        const bool cuts = move % 50 == 0;
        const float reach = cuts ? 230 : 5;
        camera.SetPosition((cuts ? start : camera.Position()) + Vector3(within(reach), 0, within(reach)));
        RunFrame(0.01);
    }
    camera.SetPosition(start);
    bench.Record(FramesPerSecond);
    LeaveOutDrawing(false);
    Bar("lent copies after 10,000 moves and cuts are not those of a fresh start",
        LentCopies() != fresh || CountNodes() != nodes, 0);
}

void MeasureMemory()
{
    auto after = [](int battles) {
        for (int battle = 0; battle < battles; ++battle)
            Bench{Fight};
        return ResidentMegabytes();
    };
    // It steps up and down by up to 9 MB. A leak is seen in both halves.
    const double early = after(2), middle = after(9), late = after(9);
    Bar("memory: what nine more battles add", std::min(middle - early, late - middle), 3, "MB");
}

}

int main(int count, char** arguments)
{
    std::set<std::string_view> wanted(arguments + 1, arguments + count);
    if (wanted.erase("--short"))
        sceneFrames /= 5;

    const OwnFolders folders;
    Bench::Client.Start([] { return double(ThreadAllocationCount); });
    for (auto [name, measure] : {std::pair("wood", &MeasureWood),
                                 {"shore", &MeasureShore},
                                 {"fight", &MeasureFight},
                                 {"tablet", &MeasureTablet},
                                 {"tiers", &MeasureTiers},
                                 {"streaming", &MeasureStreaming},
                                 {"memory", &MeasureMemory}})
        if (wanted.empty() || wanted.contains(name))
            measure();
    Bench::Client.Quit();
    return allHold ? 0 : 1;
}
