#pragma once

#include "engine/describe/forward.h"
#include "net/battle/protocol/events/base_event.h"

namespace Api::Protocol::Message::Events
{

// One snapshot packet of the world.
struct SnapshotAndSchemasEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<SnapshotAndSchemasEvent>& type);
};

// Replication schemas that are new to the player.
struct NewSchemasEvent final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<NewSchemasEvent>& type);
};

struct ImportantEvents final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<ImportantEvents>& type);
};

struct ReliableEvents final : IBaseEvent
{
    static void Describe(Lib::Engine::TypeBuilder<ReliableEvents>& type);
};

}
