#pragma once

#include "battle/foundation/components/commands.h"
#include "net/battle/protocol/calls/base_call.h"

#include <utility>

namespace Mechanic::Battle::Impl::Shared::Component::Commands
{

// One input frame of the player.
struct CommandsCall final : Api::Protocol::Message::Calls::IBaseCall
{
    // No player does more in a frame. A forged call with more is no call.
    static constexpr std::size_t MOST_EVENTS = 512;

    Commands::CommandsSnapshot CommandsSnapshot;

    CommandsCall() = default;
    explicit CommandsCall(Commands::CommandsSnapshot commandsSnapshot) : CommandsSnapshot(std::move(commandsSnapshot))
    {}

    static void Describe(Lib::Engine::TypeBuilder<CommandsCall>& type);
};

}
