#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/system.h"

#include <unordered_map>

namespace Mechanic::Battle::Impl::Shared::System
{

class BotTeamsSystem;

// Decides how long each bot stays in the astral world: until the sum of both answers. The first question fixes each.
class BotAstralWorldSystem final : public ECS::System
{
public:
    explicit BotAstralWorldSystem(bool isTeamModeEnabled) : _isTeamModeEnabled(isTeamModeEnabled) {}

    double GetSpawnTime(Entity bot);
    double GetTimeToExitAstral(Entity bot);

protected:
    void OnCreate() override;
    void OnUpdate() override {}

private:
    double DrawDelay(Entity bot);

    const bool _isTeamModeEnabled;
    BotTeamsSystem* _botTeamsSystem = nullptr;
    std::unordered_map<Entity, double> _botsToAliveTime;             // never walked
    std::unordered_map<Entity, double> _botsToTimeToExitAstralWorld; // never walked
};

}
