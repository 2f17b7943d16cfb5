// What the game's art costs. Run it in the project's folder, after the content step.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "content_step.h"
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
#include "engine/scene/scene_loading.h"
#include "engine/scene/scenes.h"
#include "engine/scene/start_content.h"
#include "start_up.h"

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
    for (auto load = LoadScene("Stages/Battle", SceneMode::Single); !load.IsDone();)
        RunAssetOperations();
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

// As in a pool, each is switched on for two seconds and off for one. A small picture does: pixels allocate nothing.
void CountAllocationsOfPooledEffects()
{
    constexpr int period = 90;
    OpenStage(160, 90);
    const auto blueprints = EffectBlueprints();
    std::vector<SceneNode*> effects;
    for (std::size_t i = 0; i < 100; ++i)
        effects.push_back(&Instantiate(*blueprints[i % blueprints.size()]));

    auto run = [&, frame = 0](int frames) mutable {
        for (const int end = frame + frames; frame < end; ++frame)
        {
            for (int i = 0; i < std::ssize(effects); ++i)
            {
                const int age = (frame + i) % period;
                effects[i]->SetActive(age < 60);
                effects[i]->GetTransform().SetPosition({static_cast<float>(age) * 0.3f - 9, 0, i % 10 - 5});
            }
            RunFrame(FrameSeconds);
        }
    };
    run(3 * period);
    const auto before = ThreadAllocationCount;
    run(1000);
    const auto made = ThreadAllocationCount - before;
    Bar("allocations in 1,000 frames of 100 pooled effects", static_cast<double>(made), 0);
}

// In processor time, since others share the machine: the main thread's, and an eighth of that of all other threads.
void MeasureBaking()
{
    const DiskFolder content("content");
    MemoryFolder source, build;
    for (auto& path : content.List())
        if (!path.starts_with("Maps/"))
            source.Write(path, content.Read(path));

    const double all = ProcessorSeconds(), own = ThreadSeconds();
    Bar("faults of a bake from nothing", static_cast<double>(RunContentStep(source, build).Faults.size()), 0);
    const double serial = ThreadSeconds() - own;
    Bar("baking all art from nothing on 8 cores", serial + (ProcessorSeconds() - all - serial) / 8, 90, "s");

    source.Files.at("Wear/Armor/IronHelmet.model") += "// changed\n";
    const double before = ProcessorSeconds();
    RunContentStep(source, build);
    Bar("baking after one model changed", ProcessorSeconds() - before, 5, "s");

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
    RenderPipelineAsset::Active = &Load<RenderPipelineAsset>("Preloaded/Config/Rendering/LowPipeline");

    MeasureEffectPeaks();
    CountAllocationsOfPooledEffects();
    DestroyAllScenes();
    return allHold ? 0 : 1;
}
