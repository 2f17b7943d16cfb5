#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Meta::Views::BattlePass
{

// the screens of the pass, and what the content step checks of them
void RegisterBattlePassTypes(Lib::Engine::TypeTable& types);

}
