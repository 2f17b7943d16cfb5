// What a frame of Demo/Meadow costs at 1280 x 720. Run it in the project's folder.
//
// Times are processor times, of all threads unless it says otherwise. The cases of a bar take turns, so that other work
// on the machine hits all alike. The sign's camera is off: it would be a second frame inside each.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "content_step.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/assets/load_hooks.h"
#include "engine/describe/members.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/render_pipeline.h"
#include "engine/render/render_statistics.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scenes.h"
#include "engine/scene/start_content.h"
#include "engine_support/downloads/pack_providers.h"
#include "start_up.h"
#include "tools/art/picture/stage.h"

#include <filesystem>
#include <functional>

using namespace Lib::Engine;

namespace
{

constexpr int UsualDraws = 200;
constexpr int UsualTriangles = 80'000;

bool allHold = true;

void Bar(const char* what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what, figure, limit, unit);
}

template <class T>
T& Load(const std::string& address)
{
    return *Ref<T>(Catalogue::Files().Store().Load<T>(address));
}

void UseTier(const std::string& tier)
{
    RenderPipelineAsset::Active = &Load<RenderPipelineAsset>("Preloaded/Config/Rendering/" + tier + "Pipeline");
}

struct Cost
{
    double Passed, AllThreads, MainThread; // seconds
};

Cost CostOfFrame()
{
    const Cost before{Clock::RealNow(), ProcessorSeconds(), ThreadSeconds()};
    RunFrame(1 / 30.0);
    FinishDrawing();
    return {Clock::RealNow() - before.Passed, ProcessorSeconds() - before.AllThreads,
            ThreadSeconds() - before.MainThread};
}

using Frames = std::vector<Cost>;

double Median(Frames frames, double Cost::* part)
{
    std::ranges::sort(frames, {}, part);
    return frames[frames.size() / 2].*part;
}

// Frame by frame, so that each is held against one that met the same machine.
double MedianRatio(Frames frames, const Frames& against, double Cost::* part)
{
    for (std::size_t i = 0; i < frames.size(); ++i)
        frames[i].*part /= against[i].*part;
    return Median(frames, part);
}

// The frames after each of some changes.
std::vector<Frames> CostsInTurns(int rounds, const std::vector<std::function<void()>>& changes)
{
    std::vector<Frames> frames(changes.size());
    for (int round = 0; round < rounds; ++round)
        for (std::size_t i = 0; i < changes.size(); ++i)
        {
            changes[i]();
            CostOfFrame(); // it pays for the change
            for (int frame = 0; frame < 2; ++frame)
                frames[i].push_back(CostOfFrame());
        }
    return frames;
}

const RenderStatistics::Row& RowOf(std::string_view name)
{
    return *std::ranges::find(CurrentRenderStatistics().Rows, name, &RenderStatistics::Row::Name);
}

MeshRenderer& AddProp(SceneNode& parent, Mesh& mesh, const Vector3& position)
{
    auto& renderer = *MakeNode("Prop", &parent).AddComponent<MeshRenderer>();
    renderer.Mesh = &mesh;
    renderer.SetSharedMaterial(&Load<Material>("Demo/Meadow/Paints/Stone"));
    renderer.GetTransform().SetPosition(position);
    return renderer;
}

// small balls in a heap, with at least so many triangles
MeshData Heap(int triangles)
{
    const auto ball = MakeShape(MeshShape::Ball);
    MeshData heap;
    for (int n = 0; std::ssize(heap.Triangles) < 3 * triangles; ++n)
    {
        for (auto index : ball.Triangles)
            heap.Triangles.push_back(index + static_cast<int>(heap.Vertices.size()));
        for (auto& vertex : ball.Vertices)
            heap.Vertices.push_back((vertex + Vector3(n % 3, n / 9, n / 3 % 3)) * 0.4f);
        heap.Normals.insert(heap.Normals.end(), ball.Normals.begin(), ball.Normals.end());
    }
    return heap;
}

// Adds heaps in view until a frame at Low has at least the draws and triangles of a usual one in a battle. Each is
// drawn twice, for its shadow too.
void FillUpToUsualFrame(Mesh& heap)
{
    UseTier("Low");
    CostOfFrame();
    auto& statistics = CurrentRenderStatistics();
    const int count = std::max((UsualDraws - statistics.Draws + 1) / 2, 10);
    heap.SetData(Heap((UsualTriangles - statistics.Triangles) / (2 * count) + 1));
    auto& heaps = MakeNode("Heaps");
    for (int i = 0; i < count; ++i)
        AddProp(heaps, heap, {i % 10 * 2 - 10, 0.2f, i / 10 * 1.5f - 5});

    CostOfFrame();
    std::printf("a frame at Low: %d draws, %d triangles\n", statistics.Draws, statistics.Triangles);
}

void MeasureTiers()
{
    std::vector<MeshRenderer*> props;
    FindAll(props);
    auto showProps = [&](bool areShown) {
        for (auto* prop : props)
            prop->SetEnabled(areShown);
    };

    RenderPipelineAsset withoutShadows;
    std::vector<std::function<void()>> cases{[&] {
        RenderPipelineAsset::Active = &withoutShadows;
        showProps(false);
    }};
    const std::array names{"ground alone", "VeryLow", "Low", "Medium", "Good", "VeryGood"};
    for (auto* tier : std::span(names).subspan(1))
        cases.push_back([&, tier] {
            UseTier(tier);
            showProps(true);
        });

    const auto costs = CostsInTurns(15, cases);
    std::printf("%-14s %6s %10s %6s\n", "ms", "frame", "processor", "main");
    for (std::size_t i = 0; i < names.size(); ++i)
        std::printf("%-14s %6.1f %10.1f %6.1f\n", names[i], Median(costs[i], &Cost::Passed) * 1e3,
                    Median(costs[i], &Cost::AllThreads) * 1e3, Median(costs[i], &Cost::MainThread) * 1e3);

    auto ratio = [&](int one, int other) { return MedianRatio(costs[one], costs[other], &Cost::AllThreads); };
    Bar("a usual frame at Low, against the ground alone", ratio(2, 0), 2.5, "times");
    Bar("VeryLow, against Low", ratio(1, 2), 0.65, "times"); // 0.59 to 0.62, as the machine has it
    Bar("Medium, against Low", ratio(3, 2), 1.35, "times");
    UseTier("Low");
}

void MeasureIdleRenderers()
{
    auto& ball = Load<Mesh>("Meshes/Ball");
    auto& disabled = MakeNode("Disabled");
    for (int i = 0; i < 7000; ++i)
        AddProp(disabled, ball, {0, 0, 0}).SetEnabled(false);
    auto& outside = MakeNode("Outside");
    for (int i = 0; i < 2000; ++i)
        AddProp(outside, ball, {60 + i % 50, 0, i / 50});

    auto with = [&](SceneNode* wanted) {
        return [&, wanted] {
            for (auto* group : {&disabled, &outside})
                group->SetActive(group == wanted);
        };
    };
    const auto costs = CostsInTurns(240, {with(nullptr), with(&disabled), with(&outside)});
    Bar("main thread with 7,000 more disabled renderers", MedianRatio(costs[1], costs[0], &Cost::MainThread), 1.02,
        "times");
    Bar("main thread: what 2,000 more outside the view add",
        (Median(costs[2], &Cost::MainThread) - Median(costs[0], &Cost::MainThread)) * 1e3, 1, "ms");
    DestroyNow(disabled);
    DestroyNow(outside);
}

void CountDraws()
{
    CostOfFrame();
    auto& statistics = CurrentRenderStatistics();
    Bar("passes over the whole screen at Low", statistics.FullscreenPasses, 1);

    // its shader has two passes
    const int before = statistics.Draws;
    auto& one = MakeNode("One");
    AddProp(one, Load<Mesh>("Meshes/Ball"), {0, 1, 0});
    CostOfFrame();
    Bar("draws per renderer, material and pass", (statistics.Draws - before) / 2.0, 1);
    DestroyNow(one);
}

void CountLevelGround()
{
    auto& camera = Camera::Main()->GetTransform();
    const auto place = camera.Position();
    camera.SetPosition(place + Vector3(24, 0, 20)); // far from the pond
    CostOfFrame();
    Bar("triangles of level ground in view", RowOf("Ground").Triangles, 200);
    camera.SetPosition(place);
}

void CountSteadyFrames()
{
    // to and fro, so that renderers come into view and leave it
    auto& camera = Camera::Main()->GetTransform();
    const auto place = camera.Position();
    auto glide = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame)
        {
            camera.SetPosition(place + Vector3(std::abs(frame % 50 - 25) * 0.2f, 0, 0));
            CostOfFrame();
        }
    };
    glide(50);

    auto& statistics = CurrentRenderStatistics();
    const auto before = statistics;
    const auto allocations = ThreadAllocationCount;
    glide(1000);
    Bar("allocations in 1,000 steady frames", static_cast<double>(ThreadAllocationCount - allocations), 0);
    Bar("new textures in them", static_cast<double>(statistics.TexturesMade - before.TexturesMade), 0);
    Bar("compiled programs in them", static_cast<double>(statistics.ProgramsCompiled - before.ProgramsCompiled), 0);
    Bar("reads from the device in them", static_cast<double>(statistics.ReadsFromDevice - before.ReadsFromDevice), 0);
    camera.SetPosition(place);
}

void MeasureSwappedShader()
{
    auto& actor = MakeNode("Actor");
    auto& material = *AddProp(actor, Load<Mesh>("Meshes/Capsule"), {0, 1, -3}).OwnMaterial();

    // a copy that nothing has drawn yet
    Shader shader;
    CopyValue(&shader, Shader::Find("Actor").Get(), *TypePointer<Shader>);
    RunAfterLoad(WholeOf(shader));
    shader.BringPayload(true);
    CostOfFrame();

    material.SetShader(&shader);
    const auto first = CostOfFrame(), next = CostOfFrame();
    Bar("the first frame with a swapped, warmed shader, against the next", first.AllThreads / next.AllThreads, 1.5,
        "times");
    DestroyNow(actor);
}

void CountBakes(IContentFolder& source, IContentFolder& build)
{
    RunContentStep(source, build);
    Bar("bakes when nothing changed", RunContentStep(source, build).Bakes, 0);

    MemoryFolder paintings, baked;
    for (auto& path : source.List())
        if (path.ends_with(".painting") || path.ends_with(".glsl"))
            paintings.Write(path, source.Read(path));
    BuildContent(paintings, baked, {.WithBakes = true});
    paintings.Files.at("Battle/Ground/Grass.painting") += "// changed\n";
    Bar("bakes after one painting changed", BuildContent(paintings, baked, {.WithBakes = true}).Bakes, 1);
}

}

int main(int count, char** arguments)
{
    // the driver must not remember compiled shaders from the run before
    setenv("MESA_SHADER_CACHE_DISABLE", "true", 1);
    StartProgram(count, arguments, GraphicsMode::OffScreen);
    SetStartupHooks(StartupStage::AfterFirstScene, {});
    BakedAsset::IsAlwaysAwaited = true;

    const auto folder = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "data";
    DiskFolder source("content"), build(folder);
    CountBakes(source, build);

    StartContent(std::make_unique<DiskFolder>(folder), FileForm::Build);
    Assets::ResourceProviders::AddPackProviders();
    UseTier("Low");
    Lib::Art::OpenScene("Demo/Meadow");
    FindNode("Lookout")->SetActive(false);
    std::printf("%s\n", CurrentGraphicsInfo().Name.c_str());

    Mesh heap;
    FillUpToUsualFrame(heap);
    MeasureTiers();
    MeasureIdleRenderers();
    CountDraws();
    CountLevelGround();
    CountSteadyFrames();
    MeasureSwappedShader();
    DestroyAllScenes();
    return allHold ? 0 : 1;
}
