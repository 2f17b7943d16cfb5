/*
 * Carries on the interactive casts whose hold time is stored in AbilityExecuteData, for living
 * bots and monsters that have a CastingComponent. A bot's button is pressed anew at each update
 * with a fresh aim, until the casting time reaches the hold; then it is released and the hold
 * removed. A monster only turns towards its prey while it waits, and its casting is updated just
 * for the release. Since this runs before BotSystemGroup, a hold set there is first looked at in
 * the next update.
 */
#include "bots/abilities/execute_ability_system.h"

#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/monsters/prey.h"
#include "bots/tasks/bot_world_state.h"
#include "config/abilities/ability_config.h"
#include "core/math/math_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Casting::CastingComponent;
using Inventory::Model::AbilityActionEventEnum;
using Lib::Engine::Deref;
using Server::Bots::Execution::AbilityExecuteData;
using Server::Bots::Execution::TagAbilityExecuted;

void ExecuteAbilitySystem::OnCreate()
{
    _castingSystem = &Deref(World().FindSystem<CastingSystem>());
    // A hold whose cast is gone matches neither query and simply stays on its owner.
    _botPreparationGroup = MakeQuery()
                               .All<Component::Stats::TagAlive, AbilityExecuteData, CastingComponent,
                                    Server::Component::BotPresetComponent>();
    _mobPreparationGroup =
        MakeQuery().All<Component::Stats::TagAlive, AbilityExecuteData, CastingComponent, Component::Mob::TagMonster>();
}

void ExecuteAbilitySystem::HoldForBot(Entity bot)
{
    using Component::Space::TransformComponent;
    auto& entities = EntityManager();
    auto& casting = entities.Get<CastingComponent>(bot);
    auto& ability = Deref(casting.AbilityId().Resource());
    // With a hold of 1 second, 0.97 still presses and exactly 1 releases. A hold of 0 releases at
    // the first visit.
    bool letsGo = casting.CurrentCastingDuration() >= entities.Get<AbilityExecuteData>(bot).TargetCastingDuration;

    // Stays empty if the target has no place; the cast goes on and is released all the same.
    std::optional<Vector2> aim;
    // Looked up on each call, so the world needs a BotWorldStateSystem only once a bot holds a
    // cast, not when this system is created.
    auto& worldState = Deref(World().FindSystem<BotWorldStateSystem>()).GetWorldState(bot);
    if (auto* target = entities.Find<TransformComponent>(worldState.CurrentAbilitiesTarget))
        aim = Lib::Engine::Mathematics::MathExtension::NormalizeOrRandom(
            target->Position - entities.Get<TransformComponent>(bot).Position);

    _castingSystem->InteractiveCastUpdate(bot, ability, casting.AbilityType(), aim, CastingSystem::NoSlot,
                                          letsGo ? AbilityActionEventEnum::Released : AbilityActionEventEnum::Pressed);
    // Removed whatever came of the release, unlike a monster's hold below.
    if (letsGo)
        entities.Remove<AbilityExecuteData>(bot);
}

void ExecuteAbilitySystem::OnUpdate()
{
    _botPreparationGroup.ForEach([&](Entity bot) { HoldForBot(bot); });

    auto& entities = EntityManager();
    _mobPreparationGroup.ForEach([&](Entity mob, AbilityExecuteData& hold, CastingComponent& casting) {
        auto toPrey = WayToPrey(entities, mob);
        // Set before the time check, so that the monster keeps turning during the whole hold.
        entities.Set(mob, Component::Movement::DesiredLookDirection{toPrey});
        if (casting.CurrentCastingDuration() < hold.TargetCastingDuration)
            return;

        auto& ability = Deref(casting.AbilityId().Resource());
        // If the release is refused, the hold stays and the next update tries again with a new
        // direction. Only a successful one leaves TagAbilityExecuted.
        if (_castingSystem->InteractiveMobCastUpdate(mob, ability, toPrey, AbilityActionEventEnum::Released))
        {
            entities.Add<TagAbilityExecuted>(mob);
            entities.Remove<AbilityExecuteData>(mob);
        }
    });
}

}
