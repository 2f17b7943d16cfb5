#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Meta::Views
{

// of the shop and of the offers
void RegisterShopTypes(Lib::Engine::TypeTable& types);

}
