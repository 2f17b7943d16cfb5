#include "client/battle/world/spectation_system.h"

#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/identities/create_identity_system.h"
#include "client/battle/world/camera_proxy.h"
#include "core/logging/debug_logger.h"
#include "engine/render/virtual_camera.h"
#include "engine/scene/transform.h"

namespace Mechanic::Battle::Impl::Client::System::Teams
{

using Component::TagCameraTarget;
using Shared::Component::Identity;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Spectation::Spectator;

void SpectationSystem::OnCreate()
{
    RequireSingleton<TagMainPlayer>();

    // in other frames no view is made, so none can be missed
    RequireSingleton<CameraProxy>();
    RequireSingleton<Shared::BattleRandomSeed>();

    _targets = MakeQuery().All<TagCameraTarget>();
}

void SpectationSystem::OnUpdate()
{
    // a reconnection in this very frame has taken all views
    if (_views.IdentityMap.empty())
        return;

    const Entity player = EntityManager().SingletonEntity<TagMainPlayer>();

    if (auto* spectator = EntityManager().Find<Spectator>(player))
        ChangeCameraTargetByIdentity(spectator->SpectatedIdentity);
    else if (auto* own = EntityManager().Find<Identity>(player); own && _views.PlayerInfoMapping.contains(own->Value))
        ChangeCameraTargetByIdentity(own->Value);
}

void SpectationSystem::ChangeCameraTargetByIdentity(std::uint32_t identity)
{
    const Entity view = _views.FindView(identity);
    auto* proxy = EntityManager().Find<IdentityProxy>(view);
    if (!proxy)
    {
        // The dead are taken away after a while. Whoever has no teammate left stays where the last one fell.
        if (identity == _followed)
            return;
        Lib::Engine::Logging::DebugLogger::LogError(
            "SpectationSystem", Lib::Engine::Format("Could not find new spectated entity! Identity: {0}", identity));
        return;
    }
    _followed = identity;
    SetEntityAsCameraTarget(view, proxy->GetTransform(), !_targets.Contains(view));
}

void SpectationSystem::SetEntityAsCameraTarget(Entity view, Lib::Engine::Transform& transform, bool cuts)
{
    auto& camera = *EntityManager().GetSingleton<CameraProxy>().VirtualCamera;
    camera.Target = &transform;
    if (cuts)
        camera.IsPreviousStateValid = false;

    if (!EntityManager().Exists(view) || _targets.Contains(view))
        return;
    EntityManager().Remove<TagCameraTarget>(_targets);
    EntityManager().Add<TagCameraTarget>(view);
}

}
