#pragma once

#include "battle/foundation/identity/subject.h"

#include <string>
#include <string_view>
#include <unordered_map>

namespace Mechanic::Battle::Impl::Shared::Component
{

namespace Effect
{

struct EffectComponent;

}

// The roles by which authored effects name the entities around them.
struct SubjectRoles
{
    static constexpr std::string_view CONTEXT_CHARACTER = "subject";
    static constexpr std::string_view EFFECT = "effect";
    static constexpr std::string_view CASTER = "caster";
    static constexpr std::string_view AIM = "target";
};

// Entity::Null for any other name. The entity may be gone.
Entity TryGetSubject(const Effect::EffectComponent& effect, std::string_view role);

// Names of shapes come before the roles.
Entity TryGetSubject(const Effect::EffectComponent& effect, std::string_view name,
                     const std::unordered_map<std::string, Subject>& shapes);

}
