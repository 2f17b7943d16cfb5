/*
 * Carries world data as bytes that the protocol passes on without looking inside. The events are
 * alike in shape and differ in how their union rows send them: snapshots go Sequenced, new schemas
 * ReliableUnordered, ImportantEvents Unreliable and ReliableEvents ReliableOrdered. Whoever picks
 * an event for some data therefore also picks its delivery.
 */
#pragma once

#include "engine/describe/forward.h"
#include "net/battle/protocol/events/base_event.h"

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

namespace Api::Protocol::Message::Events
{

using Bytes = std::vector<std::uint8_t>;

// One snapshot packet of the world.
struct SnapshotAndSchemasEvent final : IBaseEvent
{
    std::optional<Bytes> Payload;
    std::int32_t Frame = 0;

    SnapshotAndSchemasEvent() = default;
    SnapshotAndSchemasEvent(std::optional<Bytes> payload, std::int32_t frame)
        : Payload(std::move(payload)),
          Frame(frame)
    {}

    static void Describe(Lib::Engine::TypeBuilder<SnapshotAndSchemasEvent>& type);
};

// Replication schemas that are new to the player.
struct NewSchemasEvent final : IBaseEvent
{
    std::optional<Bytes> Payload;

    NewSchemasEvent() = default;
    explicit NewSchemasEvent(std::optional<Bytes> payload) : Payload(std::move(payload)) {}

    static void Describe(Lib::Engine::TypeBuilder<NewSchemasEvent>& type);
};

// Travels Unreliable in spite of its name, so a receiver must cope with the loss of one.
struct ImportantEvents final : IBaseEvent
{
    std::optional<Bytes> Payload;

    ImportantEvents() = default;
    explicit ImportantEvents(std::optional<Bytes> payload) : Payload(std::move(payload)) {}

    static void Describe(Lib::Engine::TypeBuilder<ImportantEvents>& type);
};

// Travels ReliableOrdered, and names a frame, which ImportantEvents does not.
struct ReliableEvents final : IBaseEvent
{
    std::optional<Bytes> Payload;
    std::int32_t Frame = 0;

    ReliableEvents() = default;
    ReliableEvents(std::optional<Bytes> payload, std::int32_t frame) : Payload(std::move(payload)), Frame(frame) {}

    static void Describe(Lib::Engine::TypeBuilder<ReliableEvents>& type);
};

}
