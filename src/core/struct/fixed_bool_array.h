#pragma once

#include "engine/net/network_stream.h"

#include <concepts>
#include <cstdint>
#include <limits>
#include <string>

namespace Lib::Struct
{

// As many flags as the word has bits. Indexes wrap: of 32 flags, number 33 is number 1. Replicated components hold it
// by value, so it is plain data that starts as zero bytes.
template <std::unsigned_integral Word>
struct FixedBoolArray
{
    static constexpr int COUNT = std::numeric_limits<Word>::digits;

    Word _boolArray;

    bool operator[](int index) const { return (_boolArray & Bit(index)) != 0; }

    void Set(int index, bool value)
    {
        if (value)
            _boolArray |= Bit(index);
        else
            _boolArray &= ~Bit(index);
    }

    void Serialize(Engine::Streams::INetworkStream& stream) { stream.Process(_boolArray); }

    // "1" and "0", flag 0 first
    std::string ToBitString() const
    {
        std::string text;
        for (int index = 0; index < COUNT; index++)
            text += (*this)[index] ? '1' : '0';
        return text;
    }

    bool operator==(const FixedBoolArray&) const = default;

private:
    static constexpr Word Bit(int index) { return Word(1) << (index & (COUNT - 1)); }
};

using FixedBoolArray32 = FixedBoolArray<std::uint32_t>;
using FixedBoolArray64 = FixedBoolArray<std::uint64_t>;

}
