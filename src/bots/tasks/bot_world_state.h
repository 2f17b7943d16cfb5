#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/model/i_visibility.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

#include <string>
#include <unordered_map>

namespace Mechanic::Battle::Impl::Server::Bots
{

// Whom a bot's plan has chosen. Either may have vanished since.
struct BotWorldState
{
    Entity CurrentAbilitiesTarget = Entity::Null;
    Entity CurrentMovementTarget = Entity::Null;

    std::string GetDesc(ECS::EntityManager& entities) const;
};

}

namespace Mechanic::Battle::Impl::Shared::System
{

class BotSystemTimeSlicing;

// Takes away the targets that have died, and stops a bot from aiming at whom he doesn't see.
class BotWorldStateSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

    explicit BotWorldStateSystem(IVisibility& visibility) : _visibility(visibility) {}

    // It lives as long as the world.
    Server::Bots::BotWorldState& GetWorldState(Entity bot) { return _botWorldStates[bot]; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    IVisibility& _visibility;
    BotSystemTimeSlicing* _botSystemTimeSlicing = nullptr;
    ECS::Query _botGroup;
    std::unordered_map<Entity, Server::Bots::BotWorldState> _botWorldStates; // never walked
};

}
