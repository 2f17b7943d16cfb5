/*
 * Turns entities into short texts for debug output: the name of the asset behind an entity, then
 * its identity number. EntityLine sorts out null and vanished entities first, then GetNamePlayer
 * asks KindOf for the asset and joins the two parts. The entity manager is only read.
 */
#include "bots/debugging/entity_names.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/identity/identity.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/format.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

using namespace Shared::Component;
using Lib::Engine::Format;

static const Lib::Engine::Asset* KindOf(const ECS::EntityManager& entities, Entity entity)
{
    // The first component found decides, in the order player class, actor, loot: an entity with
    // both a class and an actor id is named after its class.
    if (auto* playerClass = entities.Find<Shared::Component::Inventory::PlayerClassComponent>(entity))
        return playerClass->Config();
    if (auto* actor = entities.Find<Actor::ActorIdComponent>(entity))
        return actor->Value.Resource();
    auto* loot = entities.Find<Shared::Component::Loot::LootComponent>(entity);
    auto* config = loot ? loot->ConfigId.Resource() : nullptr;
    return config ? config->ItemConfig : nullptr;
}

std::string GetNamePlayer(const ECS::EntityManager& entities, Entity entity)
{
    auto* kind = KindOf(entities, entity);
    auto* identity = entities.Find<Identity>(entity);
    // Both parts are required; without either of them the name is empty, and EntityLine then shows
    // the bare label.
    return kind && identity ? Format("{0} {1}", kind->Name(), identity->Value) : "";
}

std::string EntityLine(const ECS::EntityManager& entities, std::string_view label, Entity entity)
{
    if (entity == Entity::Null)
        return Format("{0}    Entity.Null\n", label);
    if (!entities.Exists(entity))
        return Format("{0}    Entity doesn't exists!\n", label);
    return Format("{0}    {1}\n", label, GetNamePlayer(entities, entity));
}

}
