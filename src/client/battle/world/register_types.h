#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace Mechanic::Battle::Impl::Client
{

// What the client's world finds on the nodes of views and of the camera.
void RegisterClientWorldTypes(Lib::Engine::TypeTable& types);

}
