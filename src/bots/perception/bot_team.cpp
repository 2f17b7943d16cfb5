/*
 * Keeps the lists of a team's members and picks its leader, humans before bots and each in order
 * of joining. When nobody can lead, the team is marked as wiped, and Update does nothing from then
 * on.
 */
#include "bots/perception/bot_team.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Server::Bots
{

using namespace Shared::Component::Stats;
using Server::Component::BotIdComponent;

bool BotTeam::ContainsPlayer(Entity player) const { return std::ranges::count(Players, player) > 0; }

void BotTeam::AddPlayer(const ECS::EntityManager& entities, Entity player)
{
    Players.push_back(player);
    (entities.Has<BotIdComponent>(player) ? Bots : Humans).push_back(player);
}

void BotTeam::Update(const ECS::EntityManager& entities)
{
    auto canLead = [&](Entity player) { return entities.Exists(player) && !entities.Has<TagDead>(player); };
    auto isOnHisFeet = [&](Entity player) { return entities.Has<TagAlive>(player); };

    // A leading bot gives way only once some human is alive and up. A human who is merely knocked
    // down doesn't unseat him, though he may keep the lead he has.
    bool isHumanDue = entities.Has<BotIdComponent>(Leader) && std::ranges::any_of(Humans, isOnHisFeet);
    if (TeamWiped || (canLead(Leader) && !isHumanDue))
        return;

    if (auto human = std::ranges::find_if(Humans, canLead); human != Humans.end())
        Leader = *human;
    else if (auto bot = std::ranges::find_if(Bots, canLead); bot != Bots.end())
        Leader = *bot;
    else
        TeamWiped = true;
}

}
