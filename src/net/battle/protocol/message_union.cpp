/*
 * Turns calls and events into bytes and back with two constant tables that have one row for each
 * message type. For writing, Find picks the row by the runtime type, and the row's number goes out
 * before the record. For reading, the number picks the row, whose Make builds an empty object that
 * the codec fills. DeliveryOf uses the same rows to tell how a message travels. Both peers must
 * therefore give a number the same record.
 */
#include "net/battle/protocol/message_union.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/type_name.h"
#include "engine/net/message_compression.h"
#include "engine/net/message_pack_codec.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/events/deployment_events.h"
#include "net/battle/protocol/events/notification_events.h"
#include "net/battle/protocol/events/result_events.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"

#include <algorithm>

namespace Api::Protocol::Message
{

using Lib::Engine::DeliveryMethod;
using Lib::Engine::MessagePackReader;
using Lib::Engine::MessagePackWriter;

namespace
{

using CallUnion = MessageUnion<Calls::IBaseCall>;
using EventUnion = MessageUnion<Events::IBaseEvent>;
using Mechanic::Battle::Impl::Shared::Component::Commands::CommandsCall;

// CommandsCall is the only call that goes Unreliable: a lost input frame is not sent again. The
// others must arrive, and in order.
constexpr CallUnion::Member CallMembers[] = {
    CallUnion::Row<Calls::MatchingInvalidateCall>(0, DeliveryMethod::ReliableOrdered),
    CallUnion::Row<Calls::BattleInvalidateCall>(1, DeliveryMethod::ReliableOrdered),
    CallUnion::Row<Calls::BattleStartPositionsCall>(2, DeliveryMethod::ReliableOrdered),
    CallUnion::Row<Calls::BattleConfirmPositionCall>(3, DeliveryMethod::ReliableOrdered),
    CallUnion::Row<Calls::BattleSelectPositionCall>(4, DeliveryMethod::ReliableOrdered),
    CallUnion::Row<Calls::BattleCollectLootCall>(5, DeliveryMethod::ReliableOrdered),
    CallUnion::Row<CommandsCall>(6, DeliveryMethod::Unreliable),
    CallUnion::Row<Calls::BattleSettingsCall>(7, DeliveryMethod::ReliableOrdered),
    CallUnion::Row<Calls::BattleScrollSpectatorCall>(8, DeliveryMethod::ReliableOrdered),
};

// 1 belongs to no event
constexpr EventUnion::Member EventMembers[] = {
    EventUnion::Row<Events::BattleDeploySettingsEvent>(0, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::BattleStateEvent>(2, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::BattleInventoryEvent>(3, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::SnapshotAndSchemasEvent>(4, DeliveryMethod::Sequenced),
    EventUnion::Row<Events::NewSchemasEvent>(5, DeliveryMethod::ReliableUnordered),
    EventUnion::Row<Events::BattleResultEvent>(6, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::ImportantEvents>(7, DeliveryMethod::Unreliable),
    EventUnion::Row<Events::BattlePlayerInfoMappingEvent>(8, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::ReliableEvents>(9, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::ItemDiffEvent>(10, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::KillEvent>(11, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::MonsterSpawnEvent>(12, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::TextNotificationEvent>(13, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::IdentityFabricInitEvent>(14, DeliveryMethod::ReliableOrdered),
    EventUnion::Row<Events::BattleSettingsEvent>(15, DeliveryMethod::ReliableOrdered),
};

}

// With constinit the tables are complete before any dynamic initialiser runs, so the order of
// source files does not matter. The name is only text for the error in Read.
constinit const CallUnion CALLS("Api.Protocol.Message.Calls.IBaseCall", CallMembers);
constinit const EventUnion EVENTS("Api.Protocol.Message.Events.IBaseEvent", EventMembers);

template <class TMessage>
const typename MessageUnion<TMessage>::Member* MessageUnion<TMessage>::Find(const TMessage& message) const
{
    // The virtual destructors of the base classes make typeid give the runtime type. The match is
    // exact: a class derived from a listed record would not be found.
    const auto& id = typeid(message);
    const auto found = std::ranges::find_if(_members, [&](const Member& member) { return member.Id == id; });
    return found == _members.end() ? nullptr : &*found;
}

template <class TMessage>
DeliveryMethod MessageUnion<TMessage>::DeliveryOf(const TMessage& message) const
{
    // A message without a row ends in an error here, whereas Write turns it into nil.
    if (const Member* member = Find(message))
        return member->Delivery;
    throw Lib::Engine::ArgumentError(Lib::Engine::ShortTypeName(typeid(message)) + " has no row in its union.",
                                     "message");
}

template <class TMessage>
std::vector<std::uint8_t> MessageUnion<TMessage>::Write(const TMessage* message) const
{
    MessagePackWriter writer;
    // A null message and one without a row both take the nil branch.
    if (const Member* member = message ? Find(*message) : nullptr)
    {
        // A KillEvent, for example, becomes an array of two: the number 11 and then its record.
        writer.WriteArrayHeader(2);
        writer.WriteFixedInteger(member->Key);
        // The cast gives the address of the whole object, not of its base part. The record
        // description needs that address, and Make hands out the same one for reading.
        WriteValue(writer, dynamic_cast<const void*>(message), *member->Record);
    }
    else
        writer.WriteNil();
    // Even a lone nil is packed, so Read can unpack whatever it gets before looking at it.
    return Lib::Engine::PackMessage(writer.Bytes());
}

template <class TMessage>
std::shared_ptr<const TMessage> MessageUnion<TMessage>::Read(std::span<const std::uint8_t> bytes) const
{
    const std::vector<std::uint8_t> message = Lib::Engine::UnpackMessage(bytes);
    MessagePackReader reader(message);
    if (reader.TryReadNil())
        return nullptr;
    // A wrong count means that the bytes are no message, so it throws, while an unknown number
    // below does not.
    if (reader.ReadArrayHeader() != 2)
        throw Lib::Engine::InvalidOperationError(
            Lib::Engine::Format("Invalid Union data was detected. Type:global::{0}", _name));

    const auto key = reader.ReadInteger<std::int32_t>();
    // Searches by number and not by position: event 2 is in the second row, because no row has
    // number 1.
    const auto member = std::ranges::find(_members, key, &Member::Key);
    if (member == _members.end())
    {
        // The record is passed over without decoding. Event 16 from a newer peer, for example,
        // gives an empty pointer.
        reader.Skip();
        return nullptr;
    }
    // A known number with nil for its record also counts as no message.
    if (reader.TryReadNil())
        return nullptr;

    void* record = nullptr;
    // Make returns the owner as a base pointer and sets record to the address of the full type. If
    // reading throws, the owner frees the half-filled record.
    std::shared_ptr<TMessage> made = member->Make(record);
    ReadValue(reader, record, *member->Record);
    return made;
}

// The members are defined in this source file, and the header declares both instances extern. A
// union over another base class would need its own line here.
template class MessageUnion<Calls::IBaseCall>;
template class MessageUnion<Events::IBaseEvent>;

}
