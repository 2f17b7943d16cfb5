#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <memory>
#include <span>

namespace Lib::Engine::Streams
{

// Bytes on the wire are little-endian; a big-endian host swaps them on their way out and in.
struct DataStreamUtils
{
    static constexpr bool IS_BIG_ENDIAN = std::endian::native == std::endian::big;

    static constexpr std::int16_t ByteSwap(std::int16_t value) { return IS_BIG_ENDIAN ? std::byteswap(value) : value; }
    static constexpr std::int32_t ByteSwap(std::int32_t value) { return IS_BIG_ENDIAN ? std::byteswap(value) : value; }
};

// Appends values to a buffer whose size never changes.
//
// - Copies of a writer share the buffer and its length.
// - A write that does not fit throws OutOfRangeError and leaves the buffer as it was.
// - After Dispose every call throws NullReferenceError.
class DataStreamWriter
{
public:
    explicit DataStreamWriter(std::int32_t capacity);

    std::int32_t Capacity() const { return Data().Capacity; }
    std::int32_t Length() const { return Data().Length; }

    // must stay below the capacity
    void SetLength(std::int32_t length);

    void Write(std::uint8_t value) { WriteBytes(&value, 1); }
    void Write(std::int16_t value);
    void Write(std::uint16_t value) { Write(static_cast<std::int16_t>(value)); }
    void Write(std::int32_t value);
    void Write(std::uint32_t value) { Write(static_cast<std::int32_t>(value)); }
    void Write(std::uint64_t value);
    void Write(std::int64_t value) { Write(static_cast<std::uint64_t>(value)); }
    void Write(float value) { Write(std::bit_cast<std::int32_t>(value)); }

    // 1 to 5 bytes: groups of 7 bits, lowest first, the top bit set on all but the last
    void WriteCompact(std::uint32_t value);

    // a view of written or still unwritten bytes of the buffer
    std::span<std::uint8_t> GetNativeSlice(std::int32_t start, std::int32_t length) const;
    void CopyTo(std::int32_t start, std::int32_t length, std::span<std::uint8_t> destination) const;

    void Clear() { Data().Length = 0; }
    void Dispose();

private:
    struct StreamData
    {
        std::unique_ptr<std::uint8_t[]> Buffer;
        std::int32_t Length = 0;
        std::int32_t Capacity = 0;
    };

    StreamData& Data() const
    {
        if (!_data->Buffer)
            ThrowDisposed();
        return *_data;
    }

    void WriteBytes(const void* bytes, std::int32_t count)
    {
        StreamData& data = Data();
        if (count > data.Capacity - data.Length)
            ThrowFull(count);
        std::memcpy(data.Buffer.get() + data.Length, bytes, static_cast<std::size_t>(count));
        data.Length += count;
    }

    [[noreturn]] static void ThrowDisposed();
    [[noreturn]] void ThrowFull(std::int32_t count) const;

    std::shared_ptr<StreamData> _data;
};

// Reads what a DataStreamWriter wrote. The bytes belong to whoever made the reader, and the position
// to the caller, so that several can read the same bytes.
//
// A read that fails leaves the position as it was: past the end with OutOfRangeError, a compact value
// of more than 32 bits with FormatError.
class DataStreamReader
{
public:
    struct Context
    {
        std::int32_t BytePosition = 0;
    };

    explicit DataStreamReader(std::span<const std::uint8_t> bytes);

    std::int32_t Length() const { return _length; }

    std::uint8_t ReadByte(Context& context) const { return Read<std::uint8_t>(context); }
    std::int16_t ReadShort(Context& context) const { return DataStreamUtils::ByteSwap(Read<std::int16_t>(context)); }
    std::uint16_t ReadUShort(Context& context) const { return static_cast<std::uint16_t>(ReadShort(context)); }
    std::int32_t ReadInt(Context& context) const { return DataStreamUtils::ByteSwap(Read<std::int32_t>(context)); }
    std::uint32_t ReadUInt(Context& context) const { return static_cast<std::uint32_t>(ReadInt(context)); }
    std::uint64_t ReadULong(Context& context) const;
    std::int64_t ReadLong(Context& context) const { return static_cast<std::int64_t>(ReadULong(context)); }
    float ReadFloat(Context& context) const { return std::bit_cast<float>(ReadInt(context)); }
    std::uint32_t ReadCompact(Context& context) const;

private:
    template <class T>
    T Read(Context& context) const
    {
        if (context.BytePosition < 0 || static_cast<std::int32_t>(sizeof(T)) > _length - context.BytePosition)
            ThrowPastEnd(context.BytePosition, sizeof(T));
        T value;
        std::memcpy(&value, _bufferPtr + context.BytePosition, sizeof(T));
        context.BytePosition += static_cast<std::int32_t>(sizeof(T));
        return value;
    }

    [[noreturn]] void ThrowPastEnd(std::int32_t position, std::size_t count) const;

    const std::uint8_t* _bufferPtr;
    std::int32_t _length;
};

}
