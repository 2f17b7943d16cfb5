#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Meta::Views
{

// The screens for armor, improving, classes and stats.
void RegisterInventoryTypes(Lib::Engine::TypeTable& types);

}
