#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Meta::Views::MetaLootBox
{

void RegisterLootTypes(Lib::Engine::TypeTable& types);

}
