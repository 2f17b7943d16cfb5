/*
 * Gives a chest its components and starting values. The archetype names all it needs to be hit,
 * seen and looted, and InitSpecificActorComponents then fills those that start with a value of
 * their own.
 */
#include "battle/actors/chest_config.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/match/loot/loot_drop_components.h"
#include "config/loot/loot_drop_table.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

using namespace Component::Stats;
using Component::Teams::TeamId;
using Server::Component::Loot::LootContainer;

Configs::LootDropTable* ChestConfig::GetLootDropTable() const { return LootDropTable.Config(); }

ECS::Archetype ChestConfig::GetSpecificActorComponentTypes() const
{
    // TagAlive is here without a condition, while a monster lacks it if it can be captured.
    return ECS::Archetype::Of<TagAlive, Component::Trigger::TagCollisionTriggerTarget, Component::Mob::TagChest, Health,
                              HealthMax, Component::Stats::Experience, LastActingOnMe, LootContainer, VisibilityRadius,
                              CanSeeInsideBuildings, LocatedInsideBuildings, SeenByHumanPlayers, TeamId>();
}

void ChestConfig::InitSpecificActorComponents(ECS::EntityManager& entities, Entity chest) const
{
    entities.Set(chest, Component::Stats::Experience{Experience});
    // The entity holds the id of the table; GetLootDropTable gives the table itself.
    entities.Set(chest, LootContainer{LootDropTable.Id()});
    // Base, value, minimum and maximum are all 1, the same as Health below, so a chest starts full
    // with a single point.
    entities.Set(chest, HealthMax{{.BaseValue = 1, .Value = 1, .MaxValue = 1, .MinValue = 1}});
    entities.Set(chest, Health{1});
    // The same team as monsters and effect spawners get.
    entities.Set(chest, TeamId{-1});
    entities.Set(chest, VisibilityRadius(20));
}

void ChestConfig::Describe(Lib::Engine::TypeBuilder<ChestConfig>& type)
{
    type.Define<ASummonActorConfig>({
        FIELD(Experience),
        FIELD(LootDropTable),
    });
}

}
