/*
 * Holds the process's one pointer to the asset numbers, and the text and message forms that ids of
 * all asset classes share. The forms get an id as an untyped pointer and treat it as its bare
 * 16-bit number.
 */
#include "config/resources/resource_id.h"

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/net/message_pack_reader.h"
#include "engine/net/message_pack_writer.h"

#include <utility>

namespace Lib::Engine::Resources
{

namespace
{

IResourceNumbers* Numbers = nullptr;

// This works because the number is the only member of ResourceId; a field before it or a virtual
// method would make the cast reach something else.
std::uint16_t& NumberIn(void* id) { return *static_cast<std::uint16_t*>(id); }
std::uint16_t NumberIn(const void* id) { return *static_cast<const std::uint16_t*>(id); }

void ReadMessagePack(MessagePackReader& reader, void* id)
{
    if (reader.ReadArrayHeader() != 1)
        throw FormatError("An asset's id is an array with one number.");
    NumberIn(id) = reader.ReadInteger<std::uint16_t>();
}

void WriteMessagePack(MessagePackWriter& writer, const void* id)
{
    // Id 7 goes out as the array [7], the shape that ReadMessagePack insists on.
    writer.WriteArrayHeader(1);
    writer.WriteInteger(NumberIn(id));
}

}

const TextOps ResourceIdText{
    .Write = [](const void* id) { return std::to_string(NumberIn(id)); },
    .Read =
        [](void* id, std::string_view text) {
            const auto number = TryParseInt<std::uint16_t>(text);
            if (!number)
                return false;
            // Set only after a successful parse, so a bad text leaves the id as it was.
            NumberIn(id) = *number;
            return true;
        },
    .Expected = "an asset's number",
};
const MessagePackOps ResourceIdMessagePack{&WriteMessagePack, &ReadMessagePack};

IResourceNumbers& IResourceNumbers::Instance()
{
    if (!Numbers)
        throw InvalidOperationError("Assets have no numbers before the preload.");
    return *Numbers;
}

IResourceNumbers* IResourceNumbers::SetInstance(IResourceNumbers* numbers) { return std::exchange(Numbers, numbers); }

}
