#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Api::Protocol
{

// All calls and events, and what they are made of. Sealing the table reports a part that is missing.
void RegisterProtocolTypes(Lib::Engine::TypeTable& types);

}
