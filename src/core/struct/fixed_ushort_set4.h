#pragma once

#include "engine/describe/forward.h"
#include "engine/net/network_stream.h"

#include <cstdint>

namespace Lib::Struct
{

// Up to four ids in descending order; 0 marks an empty slot, and those come last. Replicated components hold it by
// value, so it is plain data that starts as zero bytes.
struct FixedUshortSet4
{
    static constexpr int COUNT = 4;

    std::uint16_t Zero;
    std::uint16_t First;
    std::uint16_t Second;
    std::uint16_t Third;

    // slots 0 to 3, else an IndexError
    std::uint16_t operator[](int slot) const;

    // 0 and ids that are there already change nothing. A full set drops every further id, and logs an error unless
    // the id is smaller than all four.
    void Add(std::uint16_t id);

    // 0 is contained whenever a slot is empty
    bool Contains(std::uint16_t id) const { return Zero == id || First == id || Second == id || Third == id; }

    // Two empty sets intersect: two fighters outside all buildings stand in the same place.
    bool Intersects(const FixedUshortSet4& other) const;

    bool AllElementsAreZero() const { return Zero == 0; }
    void SetAllElementsToZero() { *this = {}; }

    bool operator==(const FixedUshortSet4&) const = default;

    void Serialize(Engine::Streams::INetworkStream& stream);
    static void Describe(Engine::TypeBuilder<FixedUshortSet4>& type);
};

}
