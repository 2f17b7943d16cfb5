#include "client/presentation/effects/effect_checks.h"

#include "battle/foundation/model/lod_component.h"
#include "battle/foundation/model/view_templates.h"
#include "client/presentation/effects/vfx_scalers.h"
#include "engine/assets/content_checks.h"
#include "engine/scene/scene_node.h"

#include <algorithm>

namespace Mechanic
{

using namespace App::Client::Battle::Views;
using namespace Lib::Engine;

static bool IsAlwaysShown(const ParticleSystem* system)
{
    auto layer = system->Node().FindComponentAbove<Battle::Impl::Client::Component::LODComponent>();
    return !layer || layer->LOD == 4;
}

template <class TScaler>
static void CheckScalers(ContentInspection& content)
{
    content.ForEach<TScaler>([&](TScaler& scaler) {
        const Ref<SceneNode> view = scaler.Node().Parent();
        if (!view || !view->FindComponent<Battle::Impl::Shared::Configs::FeedbackView>())
            return content.Report(scaler, {}, "a scaler on a direct child of a FeedbackView", "one elsewhere");

        if (!scaler.HasDefaultSize())
            content.Report(scaler, {}, "default sizes above 0", "one that isn't");

        std::vector<ParticleSystem*> systems;
        view->FindComponentsBelow(systems, true);
        if (std::ranges::none_of(systems, IsAlwaysShown))
            content.Report(scaler, {}, "a particle system on detail layer 4, which tells where it hits", "none");
    });
}

void AddEffectChecks()
{
    ContentChecks::Add("scalers", [](ContentInspection& content) {
        CheckScalers<CircleVfxScaler>(content);
        CheckScalers<RectVfxScaler>(content);
        CheckScalers<RingSegmentVfxScaler>(content);
        CheckScalers<ProjectileVfxScaler>(content);
    });
}

}
