/*
 * Moves monsters between states in six steps per tick, each with a query for the states it
 * handles. State changes and the prey go through one command buffer, while headings for the way
 * home and the chase are written in place, since other systems use them in the same tick. Prey
 * carries the target and the time it may still stay hidden from SeekPrey to LosePrey. A timer
 * entity leads from GiveUp back to WaitForReturnCooldown.
 */
#include "battle/match/monsters/update_mob_brain.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/factory/create_timer.h"
#include "battle/foundation/lifetime/timer.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/monsters/mob_return_timer.h"
#include "battle/match/monsters/prey.h"
#include "battle/match/visibility/visibility_system.h"
#include "config/app_settings/developer_preferences.h"
#include "config/battle_rules/visibility_config.h"
#include "config/game_config/game_config_provider.h"
#include "core/math/vector_extension.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Mob;
using namespace Component::Stats;
using Component::Movement::DesiredLookDirection;
using Component::Movement::DesiredVelocity;
using Component::Space::TransformComponent;
using Lib::Engine::Mathematics::VectorExtension;
using Server::Component::Mob::TagTimerMobReturnCooldown;
using TimerComponent = Component::Timer::Timer;

using Seeking = StateBrainSeekingOfAim;
using ChasingPrey = StateBrainChasingOfAim;
using Attacking = StateBrainAttackOfAim;
using Waiting = StateBrainWaitingForReturnCooldown;
using Returning = StateBrainReturnToSpawner;

// so near to where it was made, a monster is at home
static constexpr float HomeRadius = 1;

template <class TFrom, class TTo>
static void ChangeState(ECS::CommandBuffer& commands, Entity mob)
{
    commands.Remove<TFrom>(mob);
    commands.Add<TTo>(mob);
}

void UpdateMobBrain::OnCreate()
{
    _endOfSimulation = &World().ProvideSystem<ECS::EndSimulationCommandBufferSystem>();
    _timerArchetype = ECS::Archetype::Of<TimerComponent, TagTimerMobReturnCooldown>();

    _finishedCooldowns = MakeQuery().All<TimerComponent, TagTimerMobReturnCooldown, Component::Timer::TagTimerOver>();
    _returning = MakeQuery()
                     .All<Returning, TagAlive, Chasing, TransformComponent, DesiredLookDirection, DesiredVelocity>()
                     .None<Seeking, ChasingPrey, Attacking, Waiting, Prey>();
    // Waiting monsters are excluded, so one that has just given up can't be provoked before its
    // cooldown is over.
    _provoked = MakeQuery()
                    .All<TagAlive, TransformComponent, AggressionTarget>()
                    .Any<Seeking, Returning>()
                    .None<ChasingPrey, Attacking, Waiting, Prey>();
    _chasing = MakeQuery()
                   .All<ChasingPrey, TagAlive, Prey, TransformComponent, AttackRadius, DesiredLookDirection>()
                   .None<Seeking, Attacking, Returning, Waiting>();
    _attacking = MakeQuery()
                     .All<Attacking, TagAlive, Prey, TransformComponent, AttackRadius>()
                     .None<Seeking, ChasingPrey, Returning, Waiting>();
    // Unlike the other queries for monsters, this one doesn't ask for TagAlive, so a monster that
    // died in a chase or an attack still comes to KeepsPrey and loses its prey.
    _withPrey = MakeQuery()
                    .All<TransformComponent, Prey, VisionRadius, VisibilityRadius, CanSeeInsideBuildings,
                         LocatedInsideBuildings>()
                    .Any<ChasingPrey, Attacking>()
                    .None<Seeking, Returning, Waiting>();
}

void UpdateMobBrain::OnUpdate()
{
    if (App::Settings::DeveloperPreferences::PauseAllMobs)
        return;

    auto& game = Configs::GameConfigProvider::Instance().GetGameConfig();
    // Drawn once per tick, so monsters provoked in the same tick get the same time.
    float chaseTime = game.VisibilityConfig->MobsTimeToChaseAfterTargetNotVisible().RandomInRange();

    auto& commands = _endOfSimulation->CreateCommandBuffer();
    WaitForReturnCooldown(commands);
    ReturnToSpawner(commands);
    SeekPrey(commands, chaseTime);
    ChasePrey(commands);
    AttackPrey(commands);
    LosePrey(commands);
}

void UpdateMobBrain::WaitForReturnCooldown(ECS::CommandBuffer& commands)
{
    _finishedCooldowns.ForEach([&](TimerComponent& timer) {
        // The timer is an entity of its own and can outlast the monster it was made for. A waiter
        // without LastActingOnMe is left as it is.
        if (!EntityManager().Has<LastActingOnMe>(timer.TimeWaiter))
            return;
        // or the old attacker would provoke it again on its way
        commands.Set(timer.TimeWaiter, LastActingOnMe{});
        ChangeState<Waiting, Returning>(commands, timer.TimeWaiter);
    });
}

void UpdateMobBrain::ReturnToSpawner(ECS::CommandBuffer& commands)
{
    _returning.ForEach([&](Entity mob, Chasing& chasing, TransformComponent& transform, DesiredLookDirection& look,
                           DesiredVelocity& velocity) {
        auto way = chasing.SpawnPointPosition - transform.Position;
        bool isAtHome = glm::length(way) <= HomeRadius;
        // From (3, 4) to a spawn point at (0, 0) the way is (-3, -4), and the heading (-0.6,
        // -0.8). At home it has to be zeroed: the monster leaves this query with the state change,
        // and would keep its last heading.
        look.Value = velocity.Value = isAtHome ? Vector2(0, 0) : VectorExtension::NormalizeSafely(way, {0, 0});
        if (isAtHome)
            ChangeState<Returning, Seeking>(commands, mob);
    });
}

void UpdateMobBrain::SeekPrey(ECS::CommandBuffer& commands, float chaseTime)
{
    _provoked.ForEach([&](Entity mob, AggressionTarget& aggression) {
        commands.Add(mob, Prey{aggression.Target, chaseTime});
        // The query takes seeking and returning monsters alike, so both states are removed.
        commands.Remove<Returning>(mob);
        ChangeState<Seeking, ChasingPrey>(commands, mob);
    });
}

void UpdateMobBrain::ChasePrey(ECS::CommandBuffer& commands)
{
    auto& entities = EntityManager();
    _chasing.ForEach([&](Entity mob, Prey& prey, DesiredLookDirection& look) {
        // Such a prey has a zero way, which would pass for being in range. It is left to LosePrey,
        // where KeepsPrey rejects it.
        if (!entities.Has<TransformComponent>(prey.Value))
            return;

        if (IsPreyInAttackRange(mob))
        {
            look.Value = {0, 0};
            commands.Set(mob, DesiredVelocity{});
            ChangeState<ChasingPrey, Attacking>(commands, mob);
            return;
        }

        // in place: deferred, it would overwrite what the repulsion makes of it
        look.Value = VectorExtension::NormalizeSafely(WayToPrey(entities, mob), {0, 0});
        // A monster without DesiredVelocity only turns towards its prey.
        if (auto* velocity = entities.Find<DesiredVelocity>(mob))
            velocity->Value = look.Value;
    });
}

void UpdateMobBrain::AttackPrey(ECS::CommandBuffer& commands)
{
    _attacking.ForEach([&](Entity mob, Prey& prey) {
        // The place is checked first for the same reason as in ChasePrey: without it the range
        // check would succeed.
        if (!EntityManager().Has<TransformComponent>(prey.Value) || !IsPreyInAttackRange(mob))
            ChangeState<Attacking, ChasingPrey>(commands, mob);
    });
}

void UpdateMobBrain::LosePrey(ECS::CommandBuffer& commands)
{
    _withPrey.ForEach([&](Entity mob) {
        if (!KeepsPrey(commands, mob))
            GiveUp(commands, mob);
    });
}

// The caller must know that the prey has a place. The larger of the prey's body and the monster's
// stopping distance is added, not both: with an attack radius of 3, a body of 0.5 and a stopping
// radius of 1, the prey is in range below 4. Stopping outside the attack range would otherwise
// leave the monster standing without an attack.
bool UpdateMobBrain::IsPreyInAttackRange(Entity mob)
{
    auto& entities = EntityManager();
    auto* body = entities.Find<Component::ColliderRadius>(entities.Get<Prey>(mob).Value);
    auto* chasing = entities.Find<Chasing>(mob);
    float margin = std::max(body ? body->Value : 0, chasing ? chasing->StopChasingRadius : 0);
    return glm::length(WayToPrey(entities, mob)) < entities.Get<AttackRadius>(mob).Value + margin;
}

// Death, invisibility, distance and straying too far from home end the chase at once. Only a prey
// that is hidden but otherwise valid gets the remaining time.
bool UpdateMobBrain::KeepsPrey(ECS::CommandBuffer& commands, Entity mob)
{
    auto& entities = EntityManager();
    // These are copies, so the lowered time has to be written back below. Despite its name,
    // timeUnseen is the time left, not the time passed.
    auto [prey, timeUnseen] = entities.Get<Prey>(mob);
    auto* preyPlace = entities.Find<TransformComponent>(prey);
    if (!entities.Has<TagAlive>(mob) || !preyPlace || !entities.Has<TagAlive>(prey) ||
        entities.Has<Component::Motion::Status::InvisibilityStatus>(prey))
        return false;

    auto& place = entities.Get<TransformComponent>(mob);
    auto& vision = entities.Get<VisionRadius>(mob);
    if (glm::distance(place.Position, preyPlace->Position) > vision.Value)
        return false;

    auto* chasing = entities.Find<Chasing>(mob);
    // Measured from the monster to its spawn point, wherever the prey is. One without Chasing has
    // no such limit.
    if (chasing && glm::distance(place.Position, chasing->SpawnPointPosition) > chasing->MaxChasingRemotenessRadius)
        return false;

    // what can't hide, as a chest, is always seen
    auto* visibility = entities.Find<VisibilityRadius>(prey);
    auto* buildings = entities.Find<LocatedInsideBuildings>(prey);
    if (!visibility || !buildings ||
        VisibilitySystem::CalculateIfEntityCanSeeTarget(place, vision, entities.Get<CanSeeInsideBuildings>(mob),
                                                        *preyPlace, *visibility, *buildings))
        return true;

    // never restored: the time in hiding adds up over a chase
    timeUnseen -= static_cast<float>(Lib::Engine::Clock::FixedStep());
    // Starting from 1 with a step of 0.05, the prey is lost after about 20 unseen ticks. In the
    // tick it runs out, GiveUp records its removal of Prey after this, so the removal wins.
    commands.Set(mob, Prey{prey, timeUnseen});
    return timeUnseen > 0;
}

void UpdateMobBrain::GiveUp(ECS::CommandBuffer& commands, Entity mob)
{
    commands.Remove<Prey>(mob);
    commands.Set(mob, DesiredVelocity{});
    commands.Set(mob, DesiredLookDirection{});
    // Both are removed whatever the monster's state was, because ChasePrey or AttackPrey may have
    // recorded a switch to the other one earlier in this tick.
    commands.Remove<ChasingPrey>(mob);
    commands.Remove<Attacking>(mob);

    auto* chasing = EntityManager().Find<Chasing>(mob);
    // Without Chasing there is no spawn point to go back to and no cooldown to wait for, so it
    // seeks again directly.
    if (!chasing)
    {
        commands.Add<Seeking>(mob);
        return;
    }
    commands.Add<Waiting>(mob);
    // The timer gets the monster as its waiter and the tag from the archetype, by which
    // WaitForReturnCooldown finds it once it is over. Without it the monster would stay in the
    // waiting state.
    CreateTimer(commands, _timerArchetype, chasing->ChasingCoolDown, mob);
}

}
