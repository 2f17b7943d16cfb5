#include "bots/abilities/execute_ability_system.h"

#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/match/monsters/prey.h"
#include "config/abilities/ability_config.h"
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
    _mobPreparationGroup =
        MakeQuery().All<Component::Stats::TagAlive, AbilityExecuteData, CastingComponent, Component::Mob::TagMonster>();
}

void ExecuteAbilitySystem::OnUpdate()
{
    auto& entities = EntityManager();
    _mobPreparationGroup.ForEach([&](Entity mob, AbilityExecuteData& hold, CastingComponent& casting) {
        auto toPrey = WayToPrey(entities, mob);
        entities.Set(mob, Component::Movement::DesiredLookDirection{toPrey});
        if (casting.CurrentCastingDuration() < hold.TargetCastingDuration)
            return;

        auto& ability = Deref(casting.AbilityId().Resource());
        if (_castingSystem->InteractiveMobCastUpdate(mob, ability, toPrey, AbilityActionEventEnum::Released))
        {
            entities.Add<TagAbilityExecuted>(mob);
            entities.Remove<AbilityExecuteData>(mob);
        }
    });
}

}
