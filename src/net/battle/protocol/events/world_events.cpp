/*
 * Describes four events whose content is a block of bytes at key 0. Two of them add a frame number
 * at key 1, outside the payload, so it can be read without decoding the bytes.
 */
#include "net/battle/protocol/events/world_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Events
{

void SnapshotAndSchemasEvent::Describe(Lib::Engine::TypeBuilder<SnapshotAndSchemasEvent>& type)
{
    type.Define({FIELD(Payload, .Key = 0), FIELD(Frame, .Key = 1)});
}

void NewSchemasEvent::Describe(Lib::Engine::TypeBuilder<NewSchemasEvent>& type)
{
    type.Define({FIELD(Payload, .Key = 0)});
}

void ImportantEvents::Describe(Lib::Engine::TypeBuilder<ImportantEvents>& type)
{
    type.Define({FIELD(Payload, .Key = 0)});
}

void ReliableEvents::Describe(Lib::Engine::TypeBuilder<ReliableEvents>& type)
{
    type.Define({FIELD(Payload, .Key = 0), FIELD(Frame, .Key = 1)});
}

}
