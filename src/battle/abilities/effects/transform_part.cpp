/*
 * Builds the TransformComponent of a node's entity from a parent, a local offset and an angle in
 * degrees. Init takes the parent from the port or falls back to the effect, and GetDegrees chooses
 * between the plain angle and its override.
 */
#include "battle/abilities/effects/transform_part.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/movement_components.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"

#include <glm/trigonometric.hpp>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Space::FollowParentModes;
using Component::Space::TransformComponent;

void TransformPart::Init(const EffectContext& context, Entity entity)
{
    auto& entities = context.EntityManager();
    auto [parent, parentTransform] = ParentTransform.GetValue(context);
    // Entity and transform are replaced together, so that the offset is never applied to the
    // transform of some other entity.
    if (parent == Entity::Null)
    {
        parent = context.Effect;
        parentTransform = entities.Get<TransformComponent>(parent);
    }
    // With Nothing the entity is still placed relative to parentTransform, but it gets no parent
    // to follow.
    auto followed = FollowParent == FollowParentModes::Nothing ? Entity::Null : parent;
    entities.Set(entity, TransformComponent(LocalPosition, glm::radians(GetDegrees(context)), parentTransform, followed,
                                            FollowParent));

    // a motion that outlasted the last run went on pushing
    if (auto* push = entities.Find<Component::Movement::ExternalVelocity>(entity))
        *push = {};
}

float TransformPart::GetDegrees(const EffectContext& context) const
{
    // An unconnected override of 0 counts as not set: with LocalRotationDegrees 30 the result is
    // 30. A connected port that delivers 0 does give 0.
    if (!LocalRotationDegreesOverride.IsConnected() && LocalRotationDegreesOverride.DefaultValue == 0)
        return LocalRotationDegrees;

    auto degrees = LocalRotationDegreesOverride.GetValue(context);
    // The clash is logged and the override wins: 30 here and 45 from the port give 45.
    if (LocalRotationDegrees != 0)
        Lib::Engine::Logging::DebugLogger::LogError(
            "TransformPart",
            Lib::Engine::Format("{0} has both LocalRotationDegrees and LocalRotationDegreesOverride changed."
                                "Using LocalRotationDegreesOverride value {1}. You should change LocalRotationDegrees "
                                "to 0.",
                                context.EffectComponent.EffectConfig.IsEmpty() ? "Unknown Effect"
                                                                               : context.EffectConfig.Name(),
                                degrees));
    return degrees;
}

ECS::Archetype TransformPart::GetComponentTypes() { return ECS::Archetype::Of<TransformComponent>(); }

void TransformPart::Describe(Lib::Engine::TypeBuilder<TransformPart>& type)
{
    type.Define<NodePart>({
        FIELD(ParentTransform),
        FIELD(LocalRotationDegreesOverride),
        FIELD(LocalPosition),
        FIELD(LocalRotationDegrees),
        FIELD(FollowParent),
    });
}

}
