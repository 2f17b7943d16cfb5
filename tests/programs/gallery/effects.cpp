#include "tests/programs/gallery/effects.h"
#include "engine/describe/type_builder.h"

#include "battle/foundation/model/lod_component.h"
#include "battle/foundation/model/view_templates.h"
#include "client/presentation/effects/vfx_scalers.h"
#include "engine/base/numbers.h"
#include "engine/device/screen.h"
#include "engine/loop/clock.h"
#include "engine/particles/particle_system.h"
#include "engine/render/camera.h"
#include "engine/scene/copying.h"
#include "tests/programs/gallery/gallery_content.h"
#include "tests/programs/gallery/stage.h"

#include <algorithm>

namespace Gallery
{

namespace
{

using Mechanic::Battle::Impl::Client::Component::LODComponent;
using Mechanic::Battle::Impl::Shared::Component::Effect::VfxAttachPlace;
using Mechanic::Battle::Impl::Shared::Configs::StatusFeedbackView;

constexpr float flightSpeed = 14;
constexpr float flightLength = 8;
constexpr float headHeight = 1.45f;

// of the picture's height
constexpr Vector2 shownShare{0.6f, 0.46f};

// It begins anew whenever it has come to the end of its way.
class Flight : public SceneBehaviour
{
public:
    Ref<SceneNode> Flier;

    static void Describe(TypeBuilder<Flight>& type) { type.Define<SceneBehaviour>({}); }

private:
    void OnUpdate() override
    {
        _way += flightSpeed * static_cast<float>(Clock::Delta());
        if (_way > flightLength)
        {
            _way = 0;
            Flier->SetActive(false);
            Flier->SetActive(true);
        }
        Flier->GetTransform().SetLocalPosition({0, 0, _way});
    }

    float _way = 0;
};

int DetailLevelOf(const std::string& tier)
{
    constexpr std::string_view finestFirst[] = {"VeryGood", "Good", "Medium", "Low", "VeryLow"};
    return static_cast<int>(std::ranges::find(finestFirst, tier) - finestFirst);
}

// Answers how far ahead of the figure its middle lies.
float PutEffect(const SceneNode& blueprint, SceneNode& place, int detailLevel)
{
    auto& effect = Instantiate(blueprint, &place);
    std::vector<ParticleSystem*> systems;
    effect.FindComponentsBelow(systems);
    for (auto* system : systems)
        if (auto layer = system->Node().FindComponentAbove<LODComponent>())
            system->Node().SetActive(layer->LOD >= detailLevel);

    if (auto status = effect.FindComponent<StatusFeedbackView>();
        status && status->VfxAttachPlace == VfxAttachPlace::Head)
        effect.GetTransform().SetLocalPosition({0, headHeight, 0});

    const bool flies = std::ranges::any_of(systems, [](auto* system) { return system->PerUnitMoved > 0; });
    if (flies)
    {
        Types().Add<Flight>();
        Types().Seal();
        place.AddComponent<Flight>()->Flier = &effect;
    }
    return flies || effect.FindComponentBelow<App::Client::Battle::Views::RectVfxScaler>() ? flightLength / 2 : 0;
}

}

bool IsEffect(const ContentFile& file)
{
    return file.Kind == ContentKind::Blueprint && file.Address.starts_with("Preloaded/Views/");
}

Exhibit ShowEffect(const ShownFile& file, const Options& options)
{
    auto& blueprint = LoadNow<SceneNode>(file.AddressToLoad);
    Ref<SceneNode> stage;
    float ahead = 0;
    auto exhibit = ShowOnStage(options.Stage, options.Tier, [&](SceneNode& place) {
        stage = &place;
        Instantiate(LoadNow<SceneNode>("Stages/Bystander"), &place);
        ahead = PutEffect(blueprint, place, DetailLevelOf(options.Tier));
    });
    if (options.Stage != View::Battle)
        return exhibit;

    // the picture stands still, whatever the particles do
    exhibit.Turn = [=](float degrees) {
        stage->GetTransform().SetEuler({0, 90 + degrees, 0});
        const auto middle = stage->GetTransform().PointToWorld({0, 0.6f, ahead});
        auto& eye = Camera::Main()->GetTransform();
        eye.SetPosition(middle + eye.Forward() * ((eye.Position().y - middle.y) / eye.Forward().y));
    };
    exhibit.Turn(0);
    exhibit.Cut = [] {
        const Vector2 screen(Screen::Width, Screen::Height), size = glm::min(shownShare * screen.y, screen);
        const auto corner = (screen - size) / 2.f;
        return PixelArea{TruncTo<int>(corner.x), TruncTo<int>(corner.y), TruncTo<int>(size.x), TruncTo<int>(size.y)};
    };
    return exhibit;
}

}
