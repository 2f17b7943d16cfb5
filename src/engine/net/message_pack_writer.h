#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// Appends MessagePack values, each in its shortest form, numbers big-endian. A writer that is cleared and
// used again allocates nothing.
class MessagePackWriter
{
public:
    const std::vector<std::uint8_t>& Bytes() const { return _bytes; }
    void Clear() { _bytes.clear(); }

    void WriteNil() { _bytes.push_back(0xC0); }
    void WriteBool(bool value) { _bytes.push_back(value ? 0xC3 : 0xC2); }

    void WriteInteger(std::signed_integral auto value) { WriteSigned(value); }
    void WriteInteger(std::unsigned_integral auto value) { WriteUnsigned(value); }

    // always five bytes: peers expect this form for the numbers of unions and the lengths of packed messages
    void WriteFixedInteger(std::int32_t value);

    void WriteFloat(float value);
    void WriteDouble(double value);
    void WriteText(std::string_view text);
    void WriteBytes(std::span<const std::uint8_t> bytes);

    // The elements follow, for a map each key and its value.
    void WriteArrayHeader(std::size_t count);
    void WriteMapHeader(std::size_t count);

private:
    void WriteSigned(std::int64_t value);
    void WriteUnsigned(std::uint64_t value);
    void WriteCount(std::size_t count, std::uint8_t code16);

    template <std::unsigned_integral T>
    void WriteNumber(std::uint8_t code, T value);

    std::vector<std::uint8_t> _bytes;
};

}
