#include "battle/movement/look_direction_systems.h"

#include "battle/abilities/aiming/ability_targets.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/transform_component.h"
#include "config/abilities/ability_config.h"

#include <glm/geometric.hpp>

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using namespace Component::Movement;
using Component::Casting::CastingComponent;
using Component::Space::TransformComponent;

namespace
{

// A stick that is barely moved, or a target on top of the fighter, says nothing.
constexpr float MinimumSquaredLength = 0.001f;

// The one that the fighter must turn to, if any.
Entity AimTarget(const ECS::EntityManager& entities, Entity fighter)
{
    auto* casting = entities.Find<CastingComponent>(fighter);
    bool isAiming = (casting && casting->TracksTarget) || entities.Has<AutoAimRequest>(fighter) ||
                    entities.Has<AutoAttack>(fighter);
    if (!isAiming)
        return Entity::Null;

    auto* ability = casting ? casting->AbilityId().Resource() : nullptr;
    if (ability && ability->CanUseAbilityThroughColliders)
        if (auto* secondary = entities.Find<SecondaryAutoAim>(fighter))
            if (IsSecondaryTargetCloser(entities, fighter, secondary->Value))
                return secondary->Value;

    auto* primary = entities.Find<PrimaryAutoAim>(fighter);
    return primary ? primary->Value : Entity::Null;
}

}

void RemoveManualCastingDirectionSystem::OnCreate()
{
    _leftOver = MakeQuery().All<ManualCastingDirection>().None<CastingComponent>();
}

void RemoveManualCastingDirectionSystem::OnUpdate() { EntityManager().Remove<ManualCastingDirection>(_leftOver); }

void UpdateLookDirectionSystem::OnCreate()
{
    _fighters = MakeQuery()
                    .All<Component::Stats::TagAlive, Component::Identity, TransformComponent, LookDirection,
                         ActionPermissions>();
}

void UpdateLookDirectionSystem::OnUpdate()
{
    // first all directions: turning a fighter may move those who ride on him
    _fighters.ForEach(
        [&](Entity fighter, TransformComponent& transform, LookDirection& look, ActionPermissions& permissions) {
            auto wanted = WantedDirection(fighter, transform.Position, permissions.AllowManualRotate);
            if (!wanted)
                return;
            float squaredLength = glm::dot(*wanted, *wanted);
            if (squaredLength >= MinimumSquaredLength && std::isfinite(squaredLength))
                look.Value = *wanted / std::sqrt(squaredLength);
        });

    _fighters.ForEach(
        [&](TransformComponent& transform, LookDirection& look) { transform.Face(EntityManager(), look.Value); });
}

std::optional<Vector2> UpdateLookDirectionSystem::WantedDirection(Entity fighter, Vector2 position,
                                                                  bool allowManualRotate)
{
    auto& entities = EntityManager();
    if (auto* target = entities.Find<TransformComponent>(AimTarget(entities, fighter)))
        return target->Position - position;

    if (!allowManualRotate)
        return std::nullopt;
    if (auto* manual = entities.Find<ManualCastingDirection>(fighter))
        return manual->Value;
    if (auto* desired = entities.Find<DesiredLookDirection>(fighter))
        return desired->Value;
    return std::nullopt;
}

}
