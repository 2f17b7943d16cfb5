/*
 * Drops the targets that a bot can no longer use, in place, for the bots of the current slice.
 * Between two slices a stale target can therefore remain, and readers must allow for it.
 */
#include "bots/tasks/bot_world_state.h"

#include "battle/foundation/components/life_components.h"
#include "bots/debugging/entity_names.h"
#include "bots/perception/bot_system_group.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

std::string BotWorldState::GetDesc(ECS::EntityManager& entities) const
{
    return EntityLine(entities, "CurrentAbilitiesTarget", CurrentAbilitiesTarget) +
           EntityLine(entities, "CurrentMovementTarget", CurrentMovementTarget);
}

}

namespace Mechanic::Battle::Impl::Shared::System
{

class PreyMobsSystem;

void BotWorldStateSystem::Declare(ECS::SystemSchedule& runs) { runs.In<BotSystemGroup>().After<PreyMobsSystem>(); }

void BotWorldStateSystem::OnCreate()
{
    _botSystemTimeSlicing = &Lib::Engine::Deref(World().FindSystem<BotSystemTimeSlicing>());
    _botGroup = Server::Bots::BotSystemsSharedData::BOT_COMPONENTS(MakeQuery());
}

void BotWorldStateSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _botSystemTimeSlicing->ForEachOfSlice(_botGroup, [&](Entity bot) {
        // Bound by the order of the fields in BotWorldState: aim is the abilities target, goal the
        // movement target. Reordering them would swap the rules below.
        auto& [aim, goal] = GetWorldState(bot);
        // An entity tagged neither alive nor dead may stay a movement target, but not an aim.
        if (!entities.Exists(goal) || entities.Has<Component::Stats::TagDead>(goal))
            goal = Entity::Null;
        if (!entities.Has<Component::Stats::TagAlive>(aim) || !_visibility.IsVisible(bot, aim))
            aim = Entity::Null;
    });
}

}
