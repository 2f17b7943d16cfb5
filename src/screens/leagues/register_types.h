#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Meta::Views
{

void RegisterLeagueScreenTypes(Lib::Engine::TypeTable& types);

}
