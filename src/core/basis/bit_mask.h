#pragma once

#include "engine/net/network_stream.h"

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>

namespace Lib::Basis
{

// A set of positions from 0 to 127. As a schema of replicated components it travels inside snapshots.
//
// Two masks are equal when their positions are, whatever their sizes.
class BitMask
{
public:
    static constexpr int MaxBitIndex = 127;

    static const BitMask None;

    constexpr BitMask() = default;
    BitMask(std::initializer_list<int> bits);

    // Loops over the positions end here. Setting a position raises the size to include it, clearing the last one
    // lowers it by one, and a mask that was read has the size it was read with.
    int BitSize() const { return _bitSize; }

    // a position outside 0 to 127 is an Error
    bool operator[](int index) const;
    void Set(int index, bool value);

    // whether all positions of `mask` are set here too
    bool Has(const BitMask& mask) const
    {
        return (_field0 & mask._field0) == mask._field0 && (_field1 & mask._field1) == mask._field1;
    }

    // The results have size 0.
    BitMask operator&(const BitMask& other) const { return BitMask(_field0 & other._field0, _field1 & other._field1); }
    BitMask operator|(const BitMask& other) const { return BitMask(_field0 | other._field0, _field1 | other._field1); }
    BitMask operator~() const { return BitMask(~_field0, ~_field1); }

    bool operator==(const BitMask& other) const { return _field0 == other._field0 && _field1 == other._field1; }
    std::uint32_t GetHashCode() const;

    // 128 binary digits: positions 63 to 0, then 127 to 64
    std::string ToString() const;

    // The declared size chooses the width on the wire: 1, 2, 4, 8 or 16 bytes. Positions beyond it are not sent. A
    // size above 128 is an OutOfRangeError; a read that fails changes nothing.
    void WriteDataToStream(Engine::Streams::NativeBitOutputStream& stream, int size) const;
    void ReadDataFromStream(Engine::Streams::NativeBitInputStream& stream, int size);

private:
    constexpr BitMask(std::uint64_t field0, std::uint64_t field1) : _field0(field0), _field1(field1) {}

    void ProcessData(Engine::Streams::INetworkStream& stream, int size);

    int _bitSize = 0;
    std::uint64_t _field0 = 0;
    std::uint64_t _field1 = 0;
};

inline constexpr BitMask BitMask::None;

}

template <>
struct std::hash<Lib::Basis::BitMask>
{
    std::size_t operator()(const Lib::Basis::BitMask& mask) const noexcept { return mask.GetHashCode(); }
};
