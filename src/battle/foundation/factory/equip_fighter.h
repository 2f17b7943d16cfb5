#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/subject.h"

#include <span>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Api::Protocol::Message::HttpResponse::Models
{

struct EquipmentData;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

struct EquipmentLevels;

}

namespace Mechanic::Battle::Impl::Shared
{

// What a new fighter wears, can cast and carries.

// a player's own equipment; random items where a developer wants them
void InitEquipment(ECS::EntityManager& entities, Entity fighter,
                   const Api::Protocol::Message::HttpResponse::Models::EquipmentData& equipment);

// the default class with random items
void InitEquipment(ECS::EntityManager& entities, Entity fighter, const Configs::EquipmentLevels& levels);

// With that chance, from 0 to 1, all his clothes have one random colour.
void InitBotInventory(ECS::EntityManager& entities, Entity fighter, Component::Inventory::EquippedItems items,
                      Component::Inventory::PlayerClassComponent playerClass,
                      std::span<const Component::Inventory::Card> skills, float coloredEquipmentChance);

void InitDummyInventory(ECS::EntityManager& entities, Entity fighter);

// A human's fighter with all that the meta server knows of his equipment. He is in neither world yet.
Component::Subject CreateEquippedHuman(ECS::EntityManager& entities, Component::Identity identity, Vector2 place,
                                       std::int32_t teamId,
                                       const Api::Protocol::Message::HttpResponse::Models::EquipmentData& equipment,
                                       bool hasNoConsumables);

// The consumables that everybody starts with, or their empty slots.
void InitDefaultConsumables(ECS::EntityManager& entities, Entity fighter, bool shouldBeEmpty);

}
