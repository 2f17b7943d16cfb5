#pragma once

#include "engine/describe/forward.h"
#include "net/battle/protocol/calls/base_call.h"

namespace Mechanic::Battle::Impl::Shared::Component::Commands
{

// One input frame of the player.
struct CommandsCall final : Api::Protocol::Message::Calls::IBaseCall
{
    static void Describe(Lib::Engine::TypeBuilder<CommandsCall>& type);
};

}
