#pragma once

namespace Lib::Engine::ECS::Serialization
{

class ReplicatedTypes;

}

namespace Mechanic::Battle
{

// Registers every component type of the battle, once per process and before its first world. Throws when
// the replicated ones are not those of the written list.
void RegisterBattleComponents();

// The replicated ones with their ids; registers all if nobody has yet.
const Lib::Engine::ECS::Serialization::ReplicatedTypes& ReplicatedBattleTypes();

}
