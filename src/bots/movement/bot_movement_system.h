/*
 * Declares the system that runs BotMovement for the bots. It owns only its query and the mask; the
 * ground, the grid and the other systems are borrowed, and all but the ground are filled in by
 * OnCreate, which must run before OnUpdate.
 */
#pragma once

#include "bots/movement/bot_movement.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Pointers need no more than the names.
class BotAbilitiesSystem;
class BotBlackboardSystem;
class BotWorldStateSystem;

// Gives every bot, in every tick, the point that his movement mode leads to.
class BotMovementSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

    // The provider must outlive it.
    explicit BotMovementSystem(const Lib::Engine::Pathfinding::BakedGraphProvider& bakedGraphProvider)
        : _bakedGraphProvider(bakedGraphProvider)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const Lib::Engine::Pathfinding::BakedGraphProvider& _bakedGraphProvider;
    const Server::Visibility::BakedVisibility::VisibilityGrid* _visibilityGrid = nullptr;
    BotAbilitiesSystem* _botAbilitiesSystem = nullptr;
    BotBlackboardSystem* _blackboardSystem = nullptr;
    BotWorldStateSystem* _botWorldStateSystem = nullptr;
    std::int32_t _collisionMask = 0;
    ECS::Query _bots;
};

}
