/*
 * Declares the function that adds the encyclopedia's types to a type table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App::Client::Meta::Views
{

void RegisterEncyclopediaTypes(Lib::Engine::TypeTable& types);

}
