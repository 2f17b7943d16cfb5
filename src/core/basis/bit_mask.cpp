/*
 * Keeps the positions in two 64-bit words, 0 to 63 in the first and 64 to 127 in the second.
 * Writing and reading both go through ProcessData, so the two ends agree on the layout when they
 * pass the same size. Both run it on a copy, since it changes the words it works on.
 */
#include "core/basis/bit_mask.h"

#include "engine/base/error.h"
#include "engine/base/format.h"

#include <algorithm>
#include <bitset>

namespace Lib::Basis
{

using namespace Engine;
using namespace Engine::Streams;

namespace
{

constexpr int BitsPerData = 64;

// Needed before an index is split into word and shift: unchecked, 130 would land on position 66.
void CheckIndex(int index)
{
    if (index < 0 || index > BitMask::MaxBitIndex)
        throw Error(Format("Invalid bit index: {0}", index));
}

// Sends or receives the field through a narrower word. Storing the word back clears the bits above
// its width, even when writing.
template <class Word>
void ProcessLowBits(INetworkStream& stream, std::uint64_t& field)
{
    auto word = static_cast<Word>(field);
    stream.Process(word);
    field = word;
}

}

BitMask::BitMask(std::initializer_list<int> bits)
{
    for (int bit : bits)
    {
        if (bit < 0 || bit > MaxBitIndex)
            throw Error(Format("Attempted to set bit #{0}, but the maximum is {1}", bit, MaxBitIndex));
        Set(bit, true);
    }
}

bool BitMask::operator[](int index) const
{
    CheckIndex(index);
    // Position 70 is bit 6 of `_field1`.
    return ((index < BitsPerData ? _field0 : _field1) >> index % BitsPerData & 1) != 0;
}

void BitMask::Set(int index, bool value)
{
    CheckIndex(index);
    auto& field = index < BitsPerData ? _field0 : _field1;
    // The one must be 64 bits wide, as a plain int can't be shifted up to 63.
    auto bit = std::uint64_t(1) << index % BitsPerData;

    if (value)
    {
        field |= bit;
        _bitSize = std::max(_bitSize, index + 1);
        return;
    }

    field &= ~bit;
    if (index + 1 == _bitSize)
        _bitSize--;
}

std::uint32_t BitMask::GetHashCode() const
{
    // The size stays out, because masks that are equal must hash alike whatever their sizes.
    auto both = _field0 ^ _field1;
    return static_cast<std::uint32_t>(both) ^ static_cast<std::uint32_t>(both >> 32);
}

std::string BitMask::ToString() const
{
    return std::bitset<BitsPerData>(_field0).to_string() + std::bitset<BitsPerData>(_field1).to_string();
}

void BitMask::WriteDataToStream(NativeBitOutputStream& stream, int size) const
{
    BitMask copy = *this;
    copy.ProcessData(stream, size);
}

void BitMask::ReadDataFromStream(NativeBitInputStream& stream, int size)
{
    BitMask read = *this;
    read.ProcessData(stream, size);
    read._bitSize = size;
    *this = read;
}

void BitMask::ProcessData(INetworkStream& stream, int size)
{
    if (size > MaxBitIndex + 1)
        throw OutOfRangeError(Format("BitMask of size {0} is not supported", size));

    if (size <= 8)
        ProcessLowBits<std::uint8_t>(stream, _field0);
    else if (size <= 16)
        ProcessLowBits<std::uint16_t>(stream, _field0);
    else if (size <= 32)
        ProcessLowBits<std::uint32_t>(stream, _field0);
    else
        stream.Process(_field0);

    if (size > BitsPerData)
        stream.Process(_field1);
}

}
