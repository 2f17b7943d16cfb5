#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/scene/scene_behaviour.h"

#include <cstdint>
#include <memory_resource>
#include <unordered_map>

namespace Mechanic::Battle::Impl::Client
{

// The entity that shows each battle object, by the value of its identity.
using IdentityMap = std::pmr::unordered_map<std::uint32_t, Entity>;

// Null without one. That of an effect may have ended with its target's.
inline Entity FindView(const IdentityMap& views, std::uint32_t identity)
{
    auto found = views.find(identity);
    return found == views.end() ? Entity::Null : found->second;
}

// Says which battle object the node shows now.
class IdentityProxy final : public Lib::Engine::SceneBehaviour
{
public:
    std::uint32_t Value = 0;

    static void Describe(Lib::Engine::TypeBuilder<IdentityProxy>& type);
};

}
