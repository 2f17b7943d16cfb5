#pragma once

#include "engine/net/data_stream.h"

#include <cstdint>
#include <span>
#include <type_traits>
#include <vector>

namespace Lib::Engine::Streams
{

// The stored width of a quantized float.
enum class CastType : std::int32_t
{
    Byte = 0,
    Short = 1,
    Int = 2,
};

// Moves the fields of a replicated value, one call per field. On a writing stream a call appends the
// value, on a reading stream the same call replaces it with the next one: so one Serialize serves both
// ways, and nothing but the order of its calls fixes the bytes.
//
//     void Serialize(INetworkStream& stream)
//     {
//         stream.Process(Owner);
//         stream.Process(Radius, CastType::Int, 100);
//     }
class INetworkStream
{
public:
    virtual ~INetworkStream() = default;

    // written so far, or all bytes that can be read
    virtual std::uint32_t Length() const = 0;

    virtual void Process(std::uint8_t& value) = 0;
    virtual void Process(bool& value) = 0;
    virtual void Process(float& value) = 0;
    virtual void Process(std::int32_t& value) = 0;
    virtual void Process(std::uint32_t& value) = 0;
    virtual void Process(std::int16_t& value) = 0;
    virtual void Process(std::uint16_t& value) = 0;
    virtual void Process(std::int64_t& value) = 0;
    virtual void Process(std::uint64_t& value) = 0;

    // small numbers take one byte, the largest five
    virtual void ProcessCompact(std::uint32_t& value) = 0;

    // Moves value * precision as an integer. A product that is too large for the width wraps, and a
    // Byte is read as a positive number. Both sides must pass the same pair.
    virtual void Process(float& value, CastType castType, std::int32_t precision) = 0;

    // the bytes written; the stream is empty afterwards
    virtual std::vector<std::uint8_t> ToArrayAndFlush() = 0;

    // a value inside a value, inline
    template <class T>
        requires requires(T& value, INetworkStream& stream) { value.Serialize(stream); }
    void Process(T& value)
    {
        value.Serialize(*this);
    }

    // an enumeration in the width of its underlying type
    template <class T>
    void ProcessEnum(T& value)
    {
        static_assert(std::is_enum_v<T>, "T must be an enumerated type");
        static_assert(sizeof(T) <= 4, "Unexpected Enum Size");
        using Bits = std::conditional_t<sizeof(T) == 4, std::uint32_t,
                                        std::conditional_t<sizeof(T) == 2, std::uint16_t, std::uint8_t>>;
        auto bits = static_cast<Bits>(value);
        Process(bits);
        value = static_cast<T>(bits);
    }
};

// Writes into a buffer that is allocated once. A value that does not fit throws OutOfRangeError and
// leaves the stream as it was, so the writer can cut back to the last whole record and go on.
class NativeBitOutputStream final : public INetworkStream
{
public:
    explicit NativeBitOutputStream(std::int32_t capacity) : _data(capacity) {}

    std::uint32_t Length() const override { return static_cast<std::uint32_t>(_data.Length()); }

    using INetworkStream::Process;
    void Process(std::uint8_t& value) override { _data.Write(value); }
    void Process(bool& value) override { _data.Write(static_cast<std::uint8_t>(value ? 1 : 0)); }
    void Process(float& value) override { _data.Write(value); }
    void Process(std::int32_t& value) override { _data.Write(value); }
    void Process(std::uint32_t& value) override { _data.Write(value); }
    void Process(std::int16_t& value) override { _data.Write(value); }
    void Process(std::uint16_t& value) override { _data.Write(value); }
    void Process(std::int64_t& value) override { _data.Write(value); }
    void Process(std::uint64_t& value) override { _data.Write(value); }
    void ProcessCompact(std::uint32_t& value) override { _data.WriteCompact(value); }
    void Process(float& value, CastType castType, std::int32_t precision) override;
    std::vector<std::uint8_t> ToArrayAndFlush() override;

    // Drops what was written behind the position. Both refuse places that were never written, and a
    // position at the capacity.
    void RevertStreamPosition(std::uint32_t position);
    void AmendByte(std::int32_t position, std::uint8_t data);

    void Dispose() { _data.Dispose(); }

private:
    DataStreamWriter _data;
};

// Reads bytes that its creator keeps alive. A read past the end throws OutOfRangeError and moves nothing.
class NativeBitInputStream final : public INetworkStream
{
public:
    explicit NativeBitInputStream(std::span<const std::uint8_t> bytes) : _data(bytes) {}

    std::uint32_t Length() const override { return static_cast<std::uint32_t>(_data.Length()); }
    std::uint32_t Position() const { return static_cast<std::uint32_t>(_context.BytePosition); }

    using INetworkStream::Process;
    void Process(std::uint8_t& value) override { value = _data.ReadByte(_context); }
    void Process(bool& value) override { value = _data.ReadByte(_context) != 0; }
    void Process(float& value) override { value = _data.ReadFloat(_context); }
    void Process(std::int32_t& value) override { value = _data.ReadInt(_context); }
    void Process(std::uint32_t& value) override { value = _data.ReadUInt(_context); }
    void Process(std::int16_t& value) override { value = _data.ReadShort(_context); }
    void Process(std::uint16_t& value) override { value = _data.ReadUShort(_context); }
    void Process(std::int64_t& value) override { value = _data.ReadLong(_context); }
    void Process(std::uint64_t& value) override { value = _data.ReadULong(_context); }
    void ProcessCompact(std::uint32_t& value) override { value = _data.ReadCompact(_context); }
    void Process(float& value, CastType castType, std::int32_t precision) override;
    std::vector<std::uint8_t> ToArrayAndFlush() override;

    void Dispose() {}

private:
    DataStreamReader _data;
    DataStreamReader::Context _context;
};

}
