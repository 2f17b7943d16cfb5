#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Battle
{

// the keyboard, the preloader, and what the HUD stands on
void RegisterInputTypes(Lib::Engine::TypeTable& types);

}
