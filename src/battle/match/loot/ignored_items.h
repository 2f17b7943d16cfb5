#pragma once

#include "battle/foundation/components/loot_components.h"
#include "config/forward.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::System
{

// What a fighter has put down for something worse, by his own choice. He doesn't pick it up again by himself.
struct IgnoredItems
{
    using LootId = ResourceId<Configs::LootConfig>;

    static void AddIgnoringItem(ECS::EntityManager& entities, Entity actor, LootId loot, std::uint16_t level);
    static bool IsItemIgnored(const ECS::EntityManager& entities, Entity actor, LootId loot, std::uint16_t level);
    static ECS::Buffer<Component::Loot::IgnoringLoot>& GetIgnoredItems(const ECS::EntityManager& entities,
                                                                       Entity actor);
};

// Lets fighters forget these items after a while. Each tick looks at a quarter of them.
class UpdateIgnoreLootSystem final : public ECS::System
{
protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _players;
    std::uint32_t _frameCount = 0;
};

}
