/*
 * Declares the one call that enters the menu routes in a type table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App::Client::Meta::Routes
{

void RegisterMetaRoutes(Lib::Engine::TypeTable& types);

}
