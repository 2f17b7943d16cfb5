#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/describe/forward.h"
#include "engine/ecs/entity_manager.h"

#include <string>

namespace Mechanic::Battle::Impl::Server::Bots
{

enum class BotOrderType : std::int32_t
{
    None = 0,
    Raise = 10,
    MoveAlongLeader = 20,
};
void Describe(Lib::Engine::EnumBuilder<BotOrderType>& values);

// What a commander wants of one bot. It is a value, since blackboards keep it for longer than the commander does.
struct BotOrder
{
    BotOrderType OrderType = BotOrderType::None;
    Entity Target = Entity::Null;
    float Radius = 0;

    static BotOrder RaiseTeammateOrder(Entity target, float radius) { return {BotOrderType::Raise, target, radius}; }
    static BotOrder MoveAlongLeaderOrder() { return {BotOrderType::MoveAlongLeader}; }

    bool HasTargetRadius() const { return OrderType == BotOrderType::Raise; }

    // none without a circle, or when its target has vanished
    const Vector2* FindCentre(const ECS::EntityManager& entities) const;

    // false without a centre
    bool IsInside(const ECS::EntityManager& entities, Vector2 place) const;

    std::string Log(ECS::EntityManager& entities) const;
};

}
