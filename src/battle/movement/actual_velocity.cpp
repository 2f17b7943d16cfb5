#include "battle/movement/actual_velocity.h"

#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/movement/character_physics_2d.h"
#include "config/game_config/game_config_provider.h"
#include "core/logging/debug_logger.h"
#include "core/math/vector_extension.h"
#include "engine_support/scene/layer_holder.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::System
{

using Lib::Engine::Mathematics::VectorExtension;

bool IsFiniteVelocity(Vector2 velocity)
{
    if (std::isfinite(velocity.x) && std::isfinite(velocity.y))
        return true;

    // it may come back in every tick
    static bool isLogged = false;
    if (!isLogged)
        Lib::Engine::Logging::DebugLogger::LogError("A velocity isn't finite. It counts as no movement.");
    isLogged = true;
    return false;
}

void ProcessActualVelocity(Component::Movement::ExternalVelocity& externalVelocity,
                           const Component::Movement::DesiredVelocity& desiredVelocity,
                           Component::Movement::ActualVelocity& actualVelocity,
                           const Component::ColliderRadius& colliderRadius,
                           Component::Space::TransformComponent& transform, float dt)
{
    auto velocity = externalVelocity.Value + desiredVelocity.Value;
    if (!IsFiniteVelocity(velocity))
        externalVelocity.Value = velocity = {0, 0};

    // Who stands asks the physics nothing, not even whether he overlaps a wall.
    if (VectorExtension::IsApproximatelyZero(velocity))
    {
        actualVelocity.Value = {0, 0};
        return;
    }

    auto& config = Configs::GameConfigProvider::Instance().GetGameConfig().PlayerConfig;
    Lib::Engine::Physics::CharacterPhysics2D physics(colliderRadius.Value,
                                                     Lib::Engine::LayerHolder::SERVER_CHARACTERS_LAYER,
                                                     transform.LocalPosition(), config.SlidingAngle);
    physics.Update(dt, velocity);

    transform.SetLocalPosition(physics.Position);
    actualVelocity.Value = physics.ActualVelocity;
    externalVelocity.Value = {0, 0};
}

}
