// What the game's art costs. Run it in the project's folder, after the content step.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "content_step.h"
#include "engine/animation/animator.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/assets/load_hooks.h"
#include "engine/device/screen.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/particles/particle_placer.h"
#include "engine/particles/particle_system.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/render_pipeline.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine/scene/start_content.h"
#include "engine_support/downloads/pack_providers.h"
#include "start_up.h"
#include "tools/art/picture/stage.h"

#include <glm/geometric.hpp>

#include <filesystem>

using namespace Lib::Engine;

namespace
{

constexpr float FrameSeconds = 1 / 30.f;
constexpr float FastestShot = 35;

bool allHold = true;

void Bar(const std::string& what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what.c_str(), figure, limit, unit);
}

template <class T>
T& Load(const std::string& address)
{
    return *Ref<T>(Catalogue::Files().Store().Load<T>(address));
}

// Its camera looks at the origin.
void OpenStage(int width, int height)
{
    Screen::Width = static_cast<float>(width);
    Screen::Height = static_cast<float>(height);
    Lib::Art::OpenScene("Stages/Battle");
    auto& eye = Camera::Main()->GetTransform();
    eye.SetPosition(eye.Forward() * (eye.Position().y / eye.Forward().y));
}

std::vector<SceneNode*> EffectBlueprints()
{
    std::vector<SceneNode*> blueprints;
    for (auto& file : Catalogue::Files().Store().Files().Files())
        if (file.Kind == ContentKind::Blueprint && file.Address.starts_with("Preloaded/Views/"))
            blueprints.push_back(&Load<SceneNode>(file.Address));
    return blueprints;
}

// Of all its quads together, as a share of the screen with the effect in its middle. A mesh counts as a quad.
float FilledShare(const ParticleSystem& system, const Vector3& effectPlace)
{
    auto& camera = *Camera::Main();
    const ParticlePlacer placer(system, camera.GetTransform().Right(), camera.GetTransform().Up());
    float pixels = 0;
    for (auto& particle : system.Particles())
    {
        auto corners = placer.Quad(particle);
        for (auto& corner : corners)
            corner = camera.WorldToScreenPoint(corner - effectPlace);
        pixels += std::abs(glm::cross(corners[2] - corners[0], corners[3] - corners[1]).z) / 2;
    }
    return pixels / (Screen::Width * Screen::Height);
}

void MeasureEffectPeaks()
{
    OpenStage(1280, 720);
    std::pair<float, std::string> mostParticles, mostFilled;
    for (auto* blueprint : EffectBlueprints())
    {
        auto& effect = Instantiate(*blueprint);
        std::vector<ParticleSystem*> systems;
        effect.FindComponentsBelow(systems);
        const bool flies = std::ranges::any_of(systems, [](auto* system) { return system->PerUnitMoved > 0; });

        for (int frame = 0; frame < 90; ++frame)
        {
            const Vector3 place(flies ? FastestShot * FrameSeconds * static_cast<float>(frame) : 0, 0, 0);
            effect.GetTransform().SetPosition(place);
            float particles = 0, filled = 0;
            for (auto* system : systems)
            {
                system->Advance(FrameSeconds);
                particles += static_cast<float>(system->LiveCount());
                filled += FilledShare(*system, place);
            }
            mostParticles = std::max(mostParticles, {particles, blueprint->Name()});
            mostFilled = std::max(mostFilled, {filled, blueprint->Name()});
        }
        effect.SetActive(false);
    }
    Bar("particles of an effect at its peak (" + mostParticles.second + ")", mostParticles.first, 60);
    Bar("area that an effect fills at its peak (" + mostFilled.second + ")", mostFilled.first, 0.2, "screens");
}

// In rows of five about a place, all running.
std::vector<Animator*> AddRunners(const std::string& address, int count, Vector3 middle = Vector3(0))
{
    std::vector<Animator*> runners;
    for (int i = 0; i < count; ++i)
    {
        const Pose place{middle + Vector3(i % 5 * 3 - 6, 0, i / 5 * 3 - 2)};
        runners.push_back(Instantiate(Load<SceneNode>(address), nullptr, place).FindComponentBelow<Animator>().Get());
        runners.back()->SetFloat(AnimatorHash("VelocityX"), 2);
        runners.back()->SetFloat(AnimatorHash("VelocityZ"), 4);
    }
    return runners;
}

// Each winds up, strikes and is hit once a second.
void Fight(const std::vector<Animator*>& fighters, int frame)
{
    for (auto* fighter : fighters)
    {
        const int age = frame++ % 30;
        fighter->SetInteger(AnimatorHash("Action"), age < 12 ? 152 : age == 12 ? 252 : 0);
        if (age == 20)
            fighter->SetTrigger(AnimatorHash("Hit"));
    }
}

// Processor seconds of all cores for what some animators add to a frame, which is drawn or only posed, culled and
// skinned. Frames with and without them take turns, and the cheapest of some rounds count.
double CostOf(const std::vector<Animator*>& fighters, bool isDrawn)
{
    constexpr int frames = 30;
    LeaveOutDrawing(!isDrawn);
    double with = 1e9, without = 1e9;
    for (int round = 0; round < 12; ++round)
    {
        const bool areThere = round % 2 == 0;
        for (auto* fighter : fighters)
            fighter->Node().SetActive(areThere);
        RunFrame(FrameSeconds);

        const double start = ProcessorSeconds();
        for (int frame = 0; frame < frames; ++frame)
        {
            if (areThere)
                Fight(fighters, frame);
            RunFrame(FrameSeconds);
            if (isDrawn)
                FinishDrawing();
        }
        auto& best = areThere ? with : without;
        best = std::min(best, (ProcessorSeconds() - start) / frames);
    }
    LeaveOutDrawing(false);
    return with - without;
}

void MeasureAnimators()
{
    OpenStage(1280, 720);
    const auto fighters = AddRunners("Stages/Bystander", 10);
    const double posing = CostOf(fighters, false), drawing = CostOf(fighters, true) - posing;
    std::printf("10 fighters: %.3f ms posed and skinned, %.3f ms drawn\n", posing * 1000, drawing * 1000);
    Bar("posing and skinning 10 fighters, against drawing them", posing / drawing, 0.03);

    OpenStage(1280, 720);
    const double seen = CostOf(AddRunners("Battle/Monsters/Boar", 10), false);
    OpenStage(1280, 720);
    const double unseen = CostOf(AddRunners("Battle/Monsters/Boar", 200, {100, 0, 0}), false);
    std::printf("monsters: %.3f ms for 10 seen, %.3f ms for 200 unseen\n", seen * 1000, unseen * 1000);
    Bar("200 unseen monsters, against 10 seen ones", unseen / seen, 1);
}

// As in a pool, each is switched on for two seconds and off for one. A small picture does: pixels allocate nothing.
void CountAllocationsOfPooledEffects()
{
    constexpr int period = 90;
    OpenStage(160, 90);
    const auto blueprints = EffectBlueprints();
    std::vector<SceneNode*> effects;
    for (std::size_t i = 0; i < 100; ++i)
        effects.push_back(&Instantiate(*blueprints[i % blueprints.size()]));

    auto fighters = AddRunners("Stages/Bystander", 2);
    fighters.push_back(AddRunners("Battle/Monsters/Spider", 1).front());

    auto run = [&, frame = 0](int frames) mutable {
        for (const int end = frame + frames; frame < end; ++frame)
        {
            for (int i = 0; i < std::ssize(effects); ++i)
            {
                const int age = (frame + i) % period;
                effects[i]->SetActive(age < 60);
                effects[i]->GetTransform().SetPosition({static_cast<float>(age) * 0.3f - 9, 0, i % 10 - 5});
            }
            Fight(fighters, frame);
            RunFrame(FrameSeconds);
        }
    };
    run(3 * period);
    const auto before = ThreadAllocationCount;
    run(1000);
    const auto made = ThreadAllocationCount - before;
    Bar("allocations in 1,000 frames of animators and 100 pooled effects", static_cast<double>(made), 0);
}

double SecondsOfBake(MemoryFolder& source, MemoryFolder& build)
{
    const double all = ProcessorSeconds(), own = ThreadSeconds();
    Bar("faults of a bake", static_cast<double>(RunContentStep(source, build).Faults.size()), 0);
    const double serial = ThreadSeconds() - own;
    return SecondsOnIdleCores(serial, ProcessorSeconds() - all - serial);
}

void MeasureBaking()
{
    const DiskFolder content("content");
    MemoryFolder source, build;
    for (auto& path : content.List())
        if (!path.starts_with("Maps/"))
            source.Write(path, content.Read(path));

    const double all = SecondsOfBake(source, build);
    source.Files.at("Wear/Armor/IronHelmet.model") += "// changed\n";
    const double one = SecondsOfBake(source, build);
    std::printf("baking after one model changed takes %.1f s\n", one);
    Bar("baking all art from nothing", all, 35, "s");
    Bar("baking after one model changed, against that", one / all, 0.5, "times");

    double bytes = 0;
    for (auto& [path, file] : build.Files)
        bytes += path.ends_with(".payload") ? static_cast<double>(file.size()) : 0;
    Bar("all payloads together", bytes / 1e6, 60, "MB");
}

}

int main(int count, char** arguments)
{
    StartProgram(count, arguments, GraphicsMode::OffScreen);
    SetStartupHooks(StartupStage::AfterFirstScene, {});
    BakedAsset::IsAlwaysAwaited = true;
    MeasureBaking();

    const auto folder = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "data";
    StartContent(std::make_unique<DiskFolder>(folder), FileForm::Build);
    Assets::ResourceProviders::AddPackProviders();
    RenderPipelineAsset::Active = &Load<RenderPipelineAsset>("Preloaded/Config/Rendering/LowPipeline");

    MeasureEffectPeaks();
    MeasureAnimators();
    CountAllocationsOfPooledEffects();
    DestroyAllScenes();
    return allHold ? 0 : 1;
}
