#include "net/battle/protocol/calls/commands_call.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"
#include "engine/net/message_pack_codec.h"

namespace Mechanic::Battle::Impl::Shared::Component::Commands
{

using Lib::Engine::MessagePackReader;
using Lib::Engine::MessagePackWriter;
using Lib::Engine::TypeInfo;

namespace
{

// The call as any other record.
const TypeInfo& PlainRecord()
{
    static const TypeInfo record = [] {
        TypeInfo plain = Lib::Engine::TypeData<CommandsCall>;
        plain.MessagePack = nullptr;
        return plain;
    }();
    return record;
}

// Other records may lack their last fields, and lists may be missing. An input frame must be whole, and each list is
// counted before there is memory for it.
void CheckFrame(MessagePackReader ahead)
{
    if (ahead.ReadArrayHeader() < 1 || ahead.ReadArrayHeader() < 4)
        throw Lib::Engine::FormatError("An input frame is not complete.");
    ahead.Skip();
    ahead.Skip();
    for (int list = 0; list < 2; ++list)
    {
        if (MessagePackReader(ahead).ReadArrayHeader() > CommandsCall::MOST_EVENTS)
            throw Lib::Engine::FormatError("An input frame has too many events.");
        ahead.Skip();
    }
}

constexpr Lib::Engine::MessagePackOps WholeFrame{
    .Write = [](MessagePackWriter& writer, const void* call) { WriteValue(writer, call, PlainRecord()); },
    .Read =
        [](MessagePackReader& reader, void* call) {
            CheckFrame(reader);
            ReadValue(reader, call, PlainRecord());
        },
};

}

void CommandsCall::Describe(Lib::Engine::TypeBuilder<CommandsCall>& type)
{
    type.Define({FIELD(CommandsSnapshot, .Key = 0)});
    Lib::Engine::TypeData<CommandsCall>.MessagePack = &WholeFrame;
}

}
