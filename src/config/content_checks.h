#pragma once

namespace Mechanic
{

// Rules for A/B variants, flags and the root config that the content step watches.
void AddConfigChecks();

// What fighters, classes and items need to work.
void AddGearChecks();

// Monsters that can attack.
void AddActorChecks();
// Only for the whole game, which must have a full root config, and a model or icon and a name for all that a player
// sees.
void AddWholeGameChecks();

// Abilities that keep their targets, are paid for, and hurt as much as they should.
void AddAbilityChecks();

// Drop tables, and loot that nobody could pick up.
void AddLootChecks();

// Modes with enough bots, stages of the death zone, counted drops.
void AddScenarioChecks();

// Leagues with valid places and rewards; names, team colours and bots to choose from.
void AddRuleChecks();

// Crates, products and rewards that an account can get; seasons that can be played through.
void AddMetaChecks();

}
