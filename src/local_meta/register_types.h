#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App::LocalMeta
{

// After the game's own types, which don't include these. It seals the table again.
void RegisterLocalMetaTypes(Lib::Engine::TypeTable& types);

}
