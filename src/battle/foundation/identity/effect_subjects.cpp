/*
 * Resolves a name used by an effect to an entity, trying the given shapes first and the fixed
 * roles after them.
 */
#include "battle/foundation/identity/effect_subjects.h"

#include "battle/foundation/components/effect_components.h"

namespace Mechanic::Battle::Impl::Shared::Component
{

Entity TryGetSubject(const Effect::EffectComponent& effect, std::string_view role)
{
    if (role == SubjectRoles::CONTEXT_CHARACTER)
        return effect.Subject.Entity;
    if (role == SubjectRoles::AIM)
        return effect.Aim;
    if (role == SubjectRoles::CASTER)
        return effect.Caster;
    if (role == SubjectRoles::EFFECT)
        return effect.Effect;
    return Entity::Null;
}

Entity TryGetSubject(const Effect::EffectComponent& effect, std::string_view name,
                     const std::unordered_map<std::string, Subject>& shapes)
{
    auto shape = shapes.find(std::string(name));
    // A shape called "target" hides the effect's Aim. Even if its entity is Null, the role isn't
    // tried.
    return shape == shapes.end() ? TryGetSubject(effect, name) : shape->second.Entity;
}

}
