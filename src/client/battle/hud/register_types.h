#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Battle::Views
{

void RegisterHudTypes(Lib::Engine::TypeTable& types);

}
