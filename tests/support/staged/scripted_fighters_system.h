#pragma once

#include "battle/foundation/components/commands.h"
#include "battle/foundation/model/ability_action.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/world/run_order.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "config/forward.h"
#include "engine/ecs/system.h"
#include "engine/ecs/system_schedule.h"
#include "tests/support/staged/fighter_script.h"

#include <optional>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{
class CommandsProcessSystem;
}

namespace Mechanic::Battle::Staged
{

// Plays fighters, humans and bots alike, until bots have minds of their own. Each follows a FighterScript and can do
// only what a player can: he walks by his NavigationTarget, presses buttons and waits beside loot.
class ScriptedFightersSystem final : public ECS::System
{
public:
    // after the systems of a match
    ScriptedFightersSystem(const Lib::Engine::Pathfinding::BakedGraphProvider& ground, Impl::Shared::IVisibility& sight)
        : _ground(ground),
          _sight(sight)
    {}

    // where the players' input comes
    static void TakePlaceIn(std::vector<ECS::SystemType>& order);

    // He enters the real world at the spot.
    void Steer(Entity fighter, Vector2 spot);

    const Surroundings& Match() const { return *_surroundings; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using Button = Mechanic::Inventory::Model::AbilityActionEnum;
    using ButtonEvent = Mechanic::Inventory::Model::AbilityActionEventEnum;

    struct Puppet
    {
        Entity Fighter;
        FighterScript Script;
        FighterScript::Plan Plan{};
        std::optional<Button> Held{};
    };

    void Walk(Entity fighter, std::optional<Vector2> goal);
    void Hold(Puppet& puppet);
    void StartAttack(Puppet& puppet);
    void DrinkIfHurt(Entity fighter);

    // none where the button has none
    const Impl::Shared::Configs::AbilityConfig* AbilityOf(Entity fighter, Button button);
    void Aim(const Puppet& puppet, Button button, ButtonEvent event);

    const Lib::Engine::Pathfinding::BakedGraphProvider& _ground;
    Impl::Shared::IVisibility& _sight;
    std::optional<Surroundings> _surroundings;
    Impl::Shared::System::CommandsProcessSystem* _commands = nullptr;

    std::vector<Puppet> _puppets;
    // of one fighter, kept for its memory
    Impl::Shared::Component::Commands::CommandsSnapshot _input;
};

}
