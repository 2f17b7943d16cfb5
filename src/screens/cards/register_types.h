#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Meta::Views
{

// The cards and rows that several screens show.
void RegisterCardTypes(Lib::Engine::TypeTable& types);

}
