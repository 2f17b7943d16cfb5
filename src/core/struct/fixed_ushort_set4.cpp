/*
 * Four named fields act as one sorted list through a table of member pointers. Add keeps ids
 * descending and unique, so empty slots, being 0, gather at the end, and the other methods rely on
 * that.
 */
#include "core/struct/fixed_ushort_set4.h"

#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace Lib::Struct
{

using namespace Engine;

namespace
{

constexpr std::uint16_t FixedUshortSet4::* Slots[] = {&FixedUshortSet4::Zero, &FixedUshortSet4::First,
                                                      &FixedUshortSet4::Second, &FixedUshortSet4::Third};

}

std::uint16_t FixedUshortSet4::operator[](int slot) const
{
    if (slot < 0 || slot >= COUNT)
        throw IndexError(Format("Trying to get element at {0} index from 4 element set.", slot));
    return this->*Slots[slot];
}

void FixedUshortSet4::Add(std::uint16_t id)
{
    if (id == 0 || Contains(id))
        return;

    int place = 0;
    while (place < COUNT && (*this)[place] > id)
        place++;
    if (place == COUNT)
        return;

    // With zeros last, a filled last slot means that all four are taken.
    if (Third != 0)
    {
        Logging::DebugLogger::LogError("Trying to add 5 unique element to 4 element set.");
        return;
    }

    // Shifts from the end, so that no id is overwritten before it is copied: 7 into {9, 5, 2, 0}
    // has place 1 and gives {9, 7, 5, 2}.
    for (int slot = COUNT - 1; slot > place; slot--)
        this->*Slots[slot] = this->*Slots[slot - 1];
    this->*Slots[place] = id;
}

bool FixedUshortSet4::Intersects(const FixedUshortSet4& other) const
{
    if (AllElementsAreZero() && other.AllElementsAreZero())
        return true;

    // Empty slots are skipped, since Contains(0) holds for any set that isn't full.
    for (auto slot : Slots)
        if (this->*slot != 0 && other.Contains(this->*slot))
            return true;
    return false;
}

void FixedUshortSet4::Serialize(Streams::INetworkStream& stream)
{
    for (auto slot : Slots)
        stream.Process(this->*slot);
}

void FixedUshortSet4::Describe(TypeBuilder<FixedUshortSet4>& type)
{
    type.Define({FIELD(Zero), FIELD(First), FIELD(Second), FIELD(Third)});
}

}
