#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App::Client::Shared
{

// Popups, pictures, films and the components that follow A/B flags.
void RegisterSharedViews(Lib::Engine::TypeTable& types);

}
