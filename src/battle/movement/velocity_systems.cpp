#include "battle/movement/velocity_systems.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/movement/actual_velocity.h"
#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Movement;
using Component::ColliderRadius;
using Component::Identity;
using Component::Space::TransformComponent;
using Component::Stats::SpeedMax;
using Component::Stats::TagAlive;
using Lib::Engine::Mathematics::MathExtension;
using Lib::Engine::Mathematics::VectorExtension;

void UpdateDesiredVelocitySystem::OnCreate()
{
    _fighters = MakeQuery().All<Identity, SpeedMax, TagAlive, DesiredVelocity, ActionPermissions>();
}

void UpdateDesiredVelocitySystem::OnUpdate()
{
    _fighters.ForEach([](SpeedMax& speed, DesiredVelocity& desired, ActionPermissions& permissions) {
        desired.Value = permissions.AllowWalk ? speed.Value * VectorExtension::NormalizeSafely(desired.Value, {0, 0})
                                              : Vector2(0, 0);
    });
}

void UpdateActualVelocitySystem::OnCreate()
{
    _fighters = MakeQuery()
                    .All<Identity, ExternalVelocity, DesiredVelocity, ActualVelocity, ColliderRadius, TagAlive,
                         TransformComponent>();
    _fallen = MakeQuery().All<ExternalVelocity, ActualVelocity>().None<TagAlive>();
}

void UpdateActualVelocitySystem::OnUpdate()
{
    _fighters.ForEach([&](ExternalVelocity& external, DesiredVelocity& desired, ActualVelocity& actual,
                          ColliderRadius& radius, TransformComponent& transform) {
        ProcessActualVelocity(external, desired, actual, radius, transform, Time().Delta);
    });
    _fallen.ForEach([](ExternalVelocity& external) { external.Value = {0, 0}; });
}

void ShapeMoveSystem::OnCreate()
{
    _shapes = MakeQuery().All<ExternalVelocity, TransformComponent>().None<ActualVelocity>();
}

void ShapeMoveSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _shapes.ForEach([&](ExternalVelocity& external, TransformComponent& transform) {
        auto velocity = IsFiniteVelocity(external.Value) ? external.Value : Vector2(0, 0);
        if (auto* parent = entities.Find<TransformComponent>(transform.Parent))
            velocity = MathExtension::Rotate(velocity, -parent->Rotation);

        transform.SetLocalPosition(transform.LocalPosition() + velocity * Time().Delta);
        transform.ActualizeTransform(entities);
        external.Value = {0, 0};
    });
}

}
