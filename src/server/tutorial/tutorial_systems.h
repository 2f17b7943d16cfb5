#pragma once

namespace Mechanic::Battle::Impl::Server
{

class BattleWorld;

// Those that carry out the stages of the open scene's script, and keep the player alive. After the battle's others.
void AddTutorialSystems(BattleWorld& battle);

}
