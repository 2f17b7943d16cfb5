#include "net/battle/protocol/calls/commands_call.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Component::Commands
{

void CommandsCall::Describe(Lib::Engine::TypeBuilder<CommandsCall>& type) { type.Define({}); }

}
