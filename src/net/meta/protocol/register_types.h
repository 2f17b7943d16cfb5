#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Api::Protocol
{

// All requests to the meta server and its answers. They hold records that RegisterConfigTypes adds.
void RegisterMetaApiTypes(Lib::Engine::TypeTable& types);

}
