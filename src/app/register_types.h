#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App
{

// The components of the main scene.
void RegisterAppTypes(Lib::Engine::TypeTable& types);

}
