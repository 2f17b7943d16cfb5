#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Meta::Views
{

// The main screen, and what stands around it.
void RegisterMainScreenTypes(Lib::Engine::TypeTable& types);

}
