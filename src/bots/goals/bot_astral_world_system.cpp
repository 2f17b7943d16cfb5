/*
 * Answers when a bot was first asked about and how long he then waits in the astral world, and
 * remembers both answers per bot. A delay is drawn at the first question; for a bot who follows a
 * bot leader, that draw also settles the leader's delay, so it doesn't matter which of them asks
 * first.
 */
#include "bots/goals/bot_astral_world_system.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/identity/team_id.h"
#include "bots/perception/bot_team_systems.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_generator_config.h"
#include "core/math/math_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Lib::Engine::Mathematics::MathExtension;

void BotAstralWorldSystem::OnCreate() { _botTeamsSystem = World().FindSystem<BotTeamsSystem>(); }

double BotAstralWorldSystem::GetSpawnTime(Entity bot)
{
    // try_emplace keeps an existing entry, so later questions get the time of the first one.
    return _botsToAliveTime.try_emplace(bot, Time().Elapsed).first->second;
}

double BotAstralWorldSystem::GetTimeToExitAstral(Entity bot)
{
    if (auto known = _botsToTimeToExitAstralWorld.find(bot); known != _botsToTimeToExitAstralWorld.end())
        return known->second;
    // Drawn before the slot is taken, since the draw may insert the leader's delay into this same
    // map.
    double delay = DrawDelay(bot);
    return _botsToTimeToExitAstralWorld[bot] = delay;
}

double BotAstralWorldSystem::DrawDelay(Entity bot)
{
    auto& entities = EntityManager();
    auto& generator =
        Lib::Engine::Deref(entities.Get<Server::Component::BotGeneratorComponent>(bot).BotGeneratorConfig.Resource());
    auto& config = *generator.BotConfig;

    auto* team =
        _isTeamModeEnabled ? _botTeamsSystem->GetTeam(entities.Get<Component::Teams::TeamId>(bot).Id) : nullptr;
    // Followers return from this block, so their own generator's override is not looked at.
    if (team && team->Leader != bot)
    {
        if (!entities.Has<Server::Component::BotIdComponent>(team->Leader))
            return MathExtension::RandomInRange(config.TimeToExitAstralWorldInHumanTeamMinMax);
        double leaders = GetTimeToExitAstral(team->Leader);
        // A leader's 12 and a drawn 3 give 15: the follower leaves after his leader as long as the
        // range is positive.
        return leaders + MathExtension::RandomInRange(config.TimeToExitAstralWorldAfterLeaderMinMax);
    }

    if (generator.OverrideTimeToExitAstral)
        return generator.TimeToExitAstralMinMax.RandomInRange();
    return MathExtension::RandomInRange(config.TimeToExitAstralWorldMinMax);
}

}
