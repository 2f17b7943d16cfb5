#include "client/battle/transforms/transform_systems.h"

#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/world_positions.h"
#include "client/battle/transforms/smooth_server_time_system.h"
#include "client/battle/transforms/smooth_transform_proxy.h"
#include "client/battle/world/camera_proxy.h"
#include "config/ab/curve_config.h"
#include "config/resources/resource_provider.h"
#include "engine/loop/clock.h"
#include "engine/render/camera_rig.h"

namespace Mechanic::Battle::Impl::Client::System::TransformGroup
{

using namespace Component;
using Lib::Engine::Quaternion;
using Lib::Engine::Vector3;
using Shared::Component::Identity;
using Shared::Component::Aiming::VisualDirectionLock;
using Shared::Component::Motion::Space::ThrowToGoal;
using Shared::Component::Space::TransformComponent;

void ApplyDirectionLockSystem::OnCreate()
{
    _locked = MakeQuery().All<TagDataFromServer, VisualDirectionLock, TransformComponent>();
}

void ApplyDirectionLockSystem::OnUpdate()
{
    _locked.ForEach([](VisualDirectionLock& lock, TransformComponent& transform) {
        transform.Rotation = static_cast<float>(std::atan2(double{lock.Direction.x}, double{lock.Direction.y}));
    });
}

void RecordTransformFromServerSystem::OnCreate()
{
    _placed = MakeQuery().All<TagDataFromServer, Identity, TransformComponent>();
}

void RecordTransformFromServerSystem::OnUpdate()
{
    _lastServerTime = ReceivedServerTime(EntityManager()).value_or(_lastServerTime);

    _placed.ForEach([&](Entity data, Identity& identity, TransformComponent& transform) {
        const Entity view = FindView(_identities, identity.Value);
        auto* smooth = EntityManager().Find<SmoothTransformProxy>(view);
        if (!smooth)
            return;

        const Vector3 position{transform.Position.x, HeightOf(data, view), transform.Position.y};
        if (!std::isfinite(position.x + position.y + position.z + transform.Rotation))
            return;

        const double stamp = StampOf(data, view);
        if (EntityManager().Has<ClientTime>(data) && smooth->KnowsNearly(position, stamp))
            return;
        smooth->PositionHistory.Record(position, stamp);
        smooth->RotationHistory.Record(Lib::Engine::FromAxis(glm::degrees(transform.Rotation), {0, 1, 0}), stamp);
    });
}

static float HeightInFlight(const ThrowToGoal& flight)
{
    // a curve that doesn't exist must not cost the other views their places
    auto arcs = Lib::Engine::Resources::ResourceProvider::Instance().Resources<Lib::Engine::CurveConfig>();
    const std::size_t number = flight.ThrowAnimationCurve.Value();
    if (number == 0 || number > arcs.size() || !std::isfinite(flight.ParamT))
        return 0;
    return flight.MaxHeight * arcs[number - 1]->Curve().Evaluate(flight.ParamT);
}

float RecordTransformFromServerSystem::HeightOf(Entity data, Entity view)
{
    float height = 0;

    auto* marker = EntityManager().Find<Shared::WorldPositionReferenceBehaviour>(view);
    if (marker && marker->WorldPosition)
        height = marker->WorldPosition->GetTransform().Position().y;

    if (auto* flight = EntityManager().Find<ThrowToGoal>(data))
        height += HeightInFlight(*flight);
    return height;
}

double RecordTransformFromServerSystem::StampOf(Entity data, Entity view)
{
    if (auto* predicted = EntityManager().Find<ClientTime>(data))
        return predicted->Value;

    // Knocked down, dead or without prediction the own fighter is still drawn by the client's clock.
    if (EntityManager().Has<TagClientSidePredicted>(view))
        return Time().Elapsed;

    return _lastServerTime;
}

void UpdateTransformSystem::OnCreate()
{
    RequireSingleton<SmoothDelayedServerTime>();
    _views = MakeQuery().All<SmoothTransformProxy>().None<SmoothTransformDisabler>();
}

// along the shorter way
static Quaternion Blend(const Quaternion& from, const Quaternion& to, float share)
{
    return Lib::Engine::Normalized(from * (1 - share) + to * (glm::dot(from, to) < 0 ? -share : share));
}

void UpdateTransformSystem::OnUpdate()
{
    const float serverTime = EntityManager().GetSingleton<SmoothDelayedServerTime>().Value;
    const double ownTime = Time().Elapsed - Lib::Engine::Clock::FixedStep();

    _views.ForEach([&](Entity view, SmoothTransformProxy& smooth) {
        const double time = EntityManager().Has<TagClientSidePredicted>(view) ? ownTime : serverTime;
        const auto position = smooth.PositionHistory.GetModelsForTime(time);
        const auto rotation = smooth.RotationHistory.GetModelsForTime(time);
        if (!position || !rotation)
            return;

        const float share = std::clamp(position->Interpolation, 0.0f, 1.0f);
        smooth.Apply(position->Before + (position->After - position->Before) * share,
                     Blend(rotation->Before, rotation->After, share), Time().Delta);
    });
}

void UpdateCameraPositionSystem::OnCreate() { RequireSingleton<CameraProxy>(); }

void UpdateCameraPositionSystem::OnUpdate() { EntityManager().GetSingleton<CameraProxy>().CameraRig->Update(); }

}
