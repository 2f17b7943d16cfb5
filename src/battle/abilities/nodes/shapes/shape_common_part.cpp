/*
 * Gives a shape's entity its identity, its link to the effect and its limit of contacts. Spawn
 * calls Init and then adds the limit; Init alone renews the identity and the link and leaves the
 * limit as it is.
 */
#include "battle/abilities/nodes/shapes/shape_common_part.h"

#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

#include <limits>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Identity;
using Component::Effect::EffectReferenceComponent;
using Component::Trigger::ShapeContactSettings;

void ShapeCommonPart::Spawn(const EffectContext& context, Entity entity)
{
    Init(context, entity);
    // ShapeContactSettings is not in the archetype below, so it is added here, not set. Without a
    // limit it holds the largest int; with one and the default MaxContactsCount it holds 1.
    context.EntityManager().Add(
        entity, ShapeContactSettings{LimitContactsCount ? MaxContactsCount : std::numeric_limits<int>::max()});
}

void ShapeCommonPart::Init(const EffectContext& context, Entity entity)
{
    // clients see each run as another object
    context.EntityManager().Set(entity, Lib::Engine::Deref(context.IdentityFabric).AllocateIdentity());
    context.EntityManager().Set(entity, EffectReferenceComponent{context.Effect});
}

// ExternalVelocity and ShapeCommonComponent are listed though neither Spawn nor Init writes them:
// this part only makes sure that the entity has them.
ECS::Archetype ShapeCommonPart::GetComponentTypes()
{
    return ECS::Archetype::Of<Identity, EffectReferenceComponent, Component::Movement::ExternalVelocity,
                              Component::ShapeData::ShapeCommonComponent>();
}

void ShapeCommonPart::Describe(Lib::Engine::TypeBuilder<ShapeCommonPart>& type)
{
    type.Define<NodePart>({
        FIELD(LimitContactsCount),
        FIELD(MaxContactsCount),
        FIELD(OneShot),
        FIELD(Dps),
        FIELD(WhileInContact),
    });
}

}
