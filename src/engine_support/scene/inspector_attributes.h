#pragma once

#include "core/basis/string_enum.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace Lib::Engine
{

// the bounds that a tool offers for a FloatRange
struct MinMaxRangeAttribute
{
    float Min = 0;
    float Max = 0;
};

namespace EnumFlags
{

struct EnumFlagAttribute
{
    std::string Name; // how a tool calls the member; none takes the member's own name

    // The described members that the value contains, by ascending unsigned value: 0 always, joined ones when all their
    // bits are set.
    template <Basis::Enumeration E>
    static std::vector<E> GetFlags(E value)
    {
        std::vector<E> flags;
        auto bits = static_cast<std::int64_t>(value);
        for (auto& member : Basis::EnumOf<E>().Values)
            if ((bits & member.Number) == member.Number)
                flags.push_back(static_cast<E>(member.Number));
        std::ranges::stable_sort(flags, {}, [](E flag) { return static_cast<std::uint64_t>(flag); });
        return flags;
    }
};

}

}
