/*
 * Steers a number of fighters by feeding made-up player input into the same system that handles
 * commands. Steer enlists a fighter with his own script; OnUpdate lets that script make a plan
 * every few ticks, then turns the plan into a walking goal, a potion, or an attack. Between
 * thoughts the last plan stays in force, while a held ability is tended every tick. One input
 * object serves all fighters in turn, so it is cleared for each before anything is added.
 */
#include "tests/support/staged/scripted_fighters_system.h"

#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/inventory_extensions.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/auto_loot_systems.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/ability_type.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_family.h"
#include "engine/base/checked.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/world.h"
#include "server/world/commands_process_system.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared;
using namespace Impl::Shared::Component;
using Impl::Server::Component::NavigationTarget;
using Lib::Engine::Deref;

// Fighters take turns at thinking.
static constexpr int TicksPerThought = 4;

// of his health
static constexpr float PotionShare = 0.45f;

// A goal that has moved less keeps its route.
static constexpr float GoalTolerance = 1;

// Puts this system directly behind the command system: from A, Commands, B comes A, Commands,
// Scripted, B. The order must already contain the command system, since inserting behind the end
// of a vector is undefined.
void ScriptedFightersSystem::TakePlaceIn(std::vector<ECS::SystemType>& order)
{
    auto input = std::ranges::find(order, ECS::SystemType::Of<Impl::Shared::System::CommandsProcessSystem>());
    order.insert(input + 1, ECS::SystemType::Of<ScriptedFightersSystem>());
}

void ScriptedFightersSystem::OnCreate()
{
    using namespace Impl::Shared::System;
    using Space::TransformComponent;

    auto& entities = EntityManager();
    _commands = &Deref(World().FindSystem<CommandsProcessSystem>());
    // Built here and not earlier because it needs the world's queries and other systems. Those
    // systems must have been added to the world before this one is created.
    _surroundings.emplace(Surroundings{
        .Entities = entities,
        .Ground = _ground,
        .Sight = _sight,
        .Buckets = Deref(World().FindSystem<SpatialBucketSystem>()),
        .Casting = Deref(World().FindSystem<CastingSystem>()),
        .AutoLoot = Deref(World().FindSystem<StartLootTimerSystem>()),
        .Fighters = entities.MakeQuery().All<Component::Snapshot::TagPlayer>().None<Stats::TagDead>(),
        .Loot = entities.MakeQuery().All<TransformComponent, Loot::LootComponent, Identity>(),
        .ChestsAndMonsters =
            entities.MakeQuery().All<TransformComponent, Stats::TagAlive>().Any<Mob::TagChest, Mob::TagMonster>(),
    });
    // The very queries that the scripts get are registered, so that the buckets know the same
    // groups.
    _surroundings->Buckets.RegisterGroups({_surroundings->Loot, _surroundings->ChestsAndMonsters});
}

// Call it only after OnCreate, since the script is built from _surroundings.
void ScriptedFightersSystem::Steer(Entity fighter, Vector2 spot)
{
    // Walk fetches this component without checking for it, so it has to be there before the first
    // thought.
    EntityManager().Add(fighter, NavigationTarget::Null);
    _puppets.push_back({fighter, FighterScript(*_surroundings, fighter, spot)});
}

void ScriptedFightersSystem::OnUpdate()
{
    auto& entities = EntityManager();
    // The turn starts at the frame and grows by one per puppet, which spreads the thinking. In
    // frame 5 the first three puppets get 6, 7 and 8, so the third thinks; in frame 6 the second
    // does. Dead puppets are counted too, so the others keep their rhythm.
    int turn = ++_input.Frame;
    for (auto& puppet : _puppets)
    {
        _input.FiredAbilities.clear();
        _input.FiredConsumables.clear();

        bool isThinking = ++turn % TicksPerThought == 0;
        if (!entities.Has<Stats::TagAlive>(puppet.Fighter))
            puppet.Held.reset();
        else if (isThinking)
        {
            // The script gets the time in seconds: frame 100 with a step of 0.05 is 5. In double,
            // the product stays exact enough over a long match.
            puppet.Plan = puppet.Script.Think(_input.Frame * double(Time().Delta));
            Walk(puppet.Fighter, puppet.Plan.Goal);
            if (puppet.Plan.LeavesAstralWorld)
                _input.FiredAbilities.push_back({Button::ExitAstralWorld, {}, ButtonEvent::Released});
            DrinkIfHurt(puppet.Fighter);
        }

        // A hold goes before a new attack, and the two never happen in the same tick. A new attack
        // waits for a thought, so that it rests on a fresh plan.
        if (puppet.Held)
            Hold(puppet);
        else if (isThinking)
            StartAttack(puppet);

        // the joystick points where navigation has pointed in the last tick
        _input.MoveDirection = entities.Get<Movement::DesiredVelocity>(puppet.Fighter).Value;
        // Runs for each puppet in every tick, even without buttons, so that movement continues
        // between thoughts.
        _commands->ProcessInput(puppet.Fighter, _input);
    }
}

void ScriptedFightersSystem::Walk(Entity fighter, std::optional<Vector2> goal)
{
    auto& target = EntityManager().Get<NavigationTarget>(fighter);
    if (!goal)
    {
        target = NavigationTarget::Null;
        // Clearing the target alone would not stop him in this tick, because OnUpdate copies this
        // velocity into the input right after.
        EntityManager().Set(fighter, Movement::DesiredVelocity{});
    }
    else if (glm::distance(target.Position, *goal) > GoalTolerance)
        target.Position = *goal;
}

// A held ability is strongest once it is fully prepared.
void ScriptedFightersSystem::Hold(Puppet& puppet)
{
    auto& entities = EntityManager();
    // Held is emptied first, so every way out of this method ends the hold except the last branch,
    // which sets it again.
    auto button = *std::exchange(puppet.Held, {});
    auto* casting = entities.Find<Casting::CastingComponent>(puppet.Fighter);
    // The cast has ended by itself or was interrupted, so there is nothing left to release or
    // cancel.
    if (!casting)
        return;

    // Cancels when the target is gone, or when the running cast belongs to another ability than
    // the one now behind this button.
    if (!entities.Has<Stats::TagAlive>(puppet.Plan.Target) ||
        casting->AbilityId().Resource() != AbilityOf(puppet.Fighter, button))
        _input.FiredAbilities.push_back({button, {}, ButtonEvent::Canceled});
    else if (casting->TimeLeft <= 0)
        Aim(puppet, button, ButtonEvent::Released);
    else
    {
        // Pressing again while the ability is being prepared makes the aim follow the target.
        Aim(puppet, button, ButtonEvent::Pressed);
        puppet.Held = button;
    }
}

void ScriptedFightersSystem::StartAttack(Puppet& puppet)
{
    auto& entities = EntityManager();
    auto target = puppet.Plan.Target;
    // A running cast blocks a new one, so he does not interrupt himself.
    if (!entities.Has<Stats::TagAlive>(target) || entities.Has<Casting::CastingComponent>(puppet.Fighter))
        return;

    float distance = glm::distance(Match().PlaceOf(puppet.Fighter), Match().PlaceOf(target));
    // The first button that fits wins, so skills are tried before the plain attack, and at most
    // one is pressed per thought.
    for (auto button : {Button::Skill3, Button::Skill2, Button::Skill1, Button::Attack})
    {
        // no skill is wasted on a chest
        auto type = button == Button::Attack ? Configs::AbilityType::Attack : Configs::AbilityType::Skill;
        if (type == Configs::AbilityType::Skill && entities.Has<Mob::TagChest>(target))
            continue;

        auto* ability = AbilityOf(puppet.Fighter, button);
        if (!ability || distance > ability->AutoAimRadius() || !Match().Casting.CanCast(puppet.Fighter, ability, type))
            continue;
        // The line of fire depends on the target and not on the button, so the other buttons need
        // no try and the attack is dropped.
        if (!puppet.Script.HasLineOfFire(target))
            return;

        Aim(puppet, button, ButtonEvent::Pressed);
        // Only an interactive ability needs the later release that Hold sends.
        if (ability->InteractiveCasting)
            puppet.Held = button;
        return;
    }
}

void ScriptedFightersSystem::DrinkIfHurt(Entity fighter)
{
    auto& entities = EntityManager();
    // With a maximum of 1000 he drinks at 400 but not at 500.
    if (float(entities.Get<Stats::Health>(fighter).Value) >
        PotionShare * float(entities.Get<Stats::HealthMax>(fighter).Value))
        return;
    // Waits until the running heal is over, so that potions are not spent on top of each other.
    if (entities.Has<Motion::Status::HealStatus>(fighter))
        return;

    auto& slots = entities.Get<ECS::Buffer<Impl::Shared::Component::Inventory::ConsumableSlot>>(fighter);
    for (int i = 0; i < slots.Count(); ++i)
        if (slots[i].ConsumableFamily == Configs::Consumables::ConsumableFamily::Heal)
            _input.FiredConsumables.push_back({std::uint16_t(i)});
}

// Null means that there is no ability behind the button, as with a card slot without a config. For
// skills the button's numeric value is also the card's slot, so the two numberings must stay in
// step.
const Configs::AbilityConfig* ScriptedFightersSystem::AbilityOf(Entity fighter, Button button)
{
    using namespace Impl::Shared::Component::Inventory;
    if (button == Button::Attack)
        return EntityManager().Get<EquippedItems>(fighter).ActiveWeaponAbility();
    auto* card = CardExtensions::GetCard(EntityManager().Get<ECS::Buffer<Card>>(fighter), int(button)).Config();
    return card ? card->Ability.Config() : nullptr;
}

// The joystick's rim stands for the ability's reach.
void ScriptedFightersSystem::Aim(const Puppet& puppet, Button button, ButtonEvent event)
{
    auto way = Match().PlaceOf(puppet.Plan.Target) - Match().PlaceOf(puppet.Fighter);
    // Taking the larger of the two keeps the stick within its rim. With a reach of 10, a target 5
    // away gives a length of 0.5; one that has fled to 12 gives 1 and not 1.2. The ability must
    // exist, as it is used unchecked.
    float reach = std::max(AbilityOf(puppet.Fighter, button)->AutoAimRadius(), glm::length(way));
    _input.FiredAbilities.push_back({button, way / reach, event});
}

}
