/*
 * Declares the one call that enters the config types in a type table, together with the partial
 * calls it is made of.
 */
#pragma once

namespace Lib::Engine
{

// The functions take the table by reference, so this declaration is enough and the table's own
// header isn't needed here.
class TypeTable;

}

namespace Mechanic
{

// All configs with what they hold.
void RegisterConfigTypes(Lib::Engine::TypeTable& types);

// the parts of it, one in each folder
void RegisterStatsConfigs(Lib::Engine::TypeTable& types);
void RegisterLootConfigs(Lib::Engine::TypeTable& types);
void RegisterItemsConfigs(Lib::Engine::TypeTable& types);
void RegisterAbilitiesConfigs(Lib::Engine::TypeTable& types);
void RegisterClassesConfigs(Lib::Engine::TypeTable& types);
void RegisterActorsConfigs(Lib::Engine::TypeTable& types);
void RegisterScenariosConfigs(Lib::Engine::TypeTable& types);
void RegisterBattleRulesConfigs(Lib::Engine::TypeTable& types);
void RegisterBotsConfigs(Lib::Engine::TypeTable& types);
void RegisterMetaConfigs(Lib::Engine::TypeTable& types);
void RegisterStatusConfigs(Lib::Engine::TypeTable& types);

}
