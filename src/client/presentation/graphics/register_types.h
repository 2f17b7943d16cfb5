#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Battle::Graphics
{

// Ground, streaming, and the effects over the whole picture.
void RegisterGraphicsTypes(Lib::Engine::TypeTable& types);

}
