#pragma once

#include "battle/foundation/identity/identity.h"
#include "engine/ecs/archetype.h"

#include <cstdint>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

namespace Configs
{

class IBaseStats;
struct PlayerConfig;

}

ECS::Archetype GetPlayerArchetype();

// Fighters, still without equipment. All stand up with full health and look along +y.
Component::Subject CreateHumanPlayerSubjectAtPosition(ECS::EntityManager& entities,
                                                      const Configs::PlayerConfig& playerConfig,
                                                      const Configs::IBaseStats& stats, Component::Identity identity,
                                                      Vector2 startPosition, std::int32_t teamId);
Component::Subject CreateBotPlayerSubjectAtPosition(ECS::EntityManager& entities, const Configs::IBaseStats& stats,
                                                    Component::Identity identity, Vector2 startPosition,
                                                    std::int32_t teamId, bool isInHumanTeam);
// to practise on; fights for nobody
Component::Subject CreateDummyPlayerSubjectAtPosition(ECS::EntityManager& entities,
                                                      const Configs::PlayerConfig& playerConfig,
                                                      Component::Identity identity, Vector2 startPosition);

// Numbers the humans of a battle, and the bots that they see through. Does nothing on clients, and at the second time.
void AddHumanIdToPlayer(ECS::EntityManager& entities, Entity fighter);

}
