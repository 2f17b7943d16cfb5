/*
 * Writes numbers into a buffer of fixed capacity and reads them back from bytes that the caller
 * owns. Writer and reader are mirror images: both pass fixed-size integers through ByteSwap, put
 * the high half of a 64-bit number first and pack compact numbers in groups of 7 bits, so a change
 * on one side needs the same on the other. The reader keeps no position of its own; it advances
 * the Context it is given. Failures are thrown as exceptions.
 */
#include "engine/net/data_stream.h"

#include "engine/base/error.h"

#include <fmt/format.h>

#include <limits>

namespace Lib::Engine::Streams
{

DataStreamWriter::DataStreamWriter(std::int32_t capacity)
{
    // Checked before the cast below, which would turn a negative number into a huge size.
    if (capacity < 0)
        throw OutOfRangeError("The capacity of a stream cannot be negative.", "capacity");
    _data =
        std::make_shared<StreamData>(std::make_unique<std::uint8_t[]>(static_cast<std::size_t>(capacity)), 0, capacity);
}

void DataStreamWriter::SetLength(std::int32_t length)
{
    StreamData& data = Data();
    if (length < 0 || length >= data.Capacity)
        throw OutOfRangeError("Trying to set the length outside of buffer capacity.", "_data->Length");
    data.Length = length;
}

void DataStreamWriter::Write(std::int16_t value)
{
    value = DataStreamUtils::ByteSwap(value);
    WriteBytes(&value, sizeof value);
}

void DataStreamWriter::Write(std::int32_t value)
{
    value = DataStreamUtils::ByteSwap(value);
    WriteBytes(&value, sizeof value);
}

// The high half comes first, each half little-endian: what peers expect.
void DataStreamWriter::Write(std::uint64_t value)
{
    // 0x0000000100000002 is written as 1, then 2.
    const std::int32_t halves[] = {DataStreamUtils::ByteSwap(static_cast<std::int32_t>(value >> 32)),
                                   DataStreamUtils::ByteSwap(static_cast<std::int32_t>(value))};
    WriteBytes(halves, sizeof halves);
}

// Takes one to five bytes, lowest 7 bits first; the top bit says that more follow. 300 becomes AC
// 02: its low 7 bits are 2C, marked with 80, and 2 remains. Zero takes one byte.
void DataStreamWriter::WriteCompact(std::uint32_t value)
{
    std::uint8_t bytes[5];
    std::int32_t count = 0;
    for (; value >= 0x80; value >>= 7)
        bytes[count++] = static_cast<std::uint8_t>(value | 0x80);
    bytes[count++] = static_cast<std::uint8_t>(value);
    WriteBytes(bytes, count);
}

std::span<std::uint8_t> DataStreamWriter::GetNativeSlice(std::int32_t start, std::int32_t length) const
{
    StreamData& data = Data();
    // Subtracting avoids the overflow that start + length could have. In a buffer of 100, start 90
    // leaves room for 10. The bound is the capacity, not the length written so far.
    if (start < 0 || length < 0 || length > data.Capacity - start)
        throw OutOfRangeError(
            fmt::format("{} bytes from {} lie outside of a buffer of {}.", length, start, data.Capacity), "start");
    return {data.Buffer.get() + start, static_cast<std::size_t>(length)};
}

void DataStreamWriter::CopyTo(std::int32_t start, std::int32_t length, std::span<std::uint8_t> destination) const
{
    const auto source = GetNativeSlice(start, length);
    if (source.size() > destination.size())
        throw OutOfRangeError(fmt::format("{} bytes do not fit into {}.", source.size(), destination.size()),
                              "destination");
    // A larger destination keeps its remaining bytes as they were.
    std::ranges::copy(source, destination.begin());
}

void DataStreamWriter::Dispose() { Data().Buffer.reset(); }

void DataStreamWriter::ThrowDisposed() { throw NullReferenceError("The stream is disposed."); }

void DataStreamWriter::ThrowFull(std::int32_t count) const
{
    throw OutOfRangeError(fmt::format("{} more bytes do not fit into a stream that holds {} of {}.", count,
                                      _data->Length, _data->Capacity));
}

// The bytes are not copied, so they must outlive the reader.
DataStreamReader::DataStreamReader(std::span<const std::uint8_t> bytes)
    : _bufferPtr(bytes.data()),
      _length(static_cast<std::int32_t>(bytes.size()))
{
    // The length was already narrowed above, but the exception keeps a reader with a wrong length
    // from coming into being.
    if (bytes.size() > std::numeric_limits<std::int32_t>::max())
        throw OutOfRangeError("A stream reads at most 2 GB.", "bytes");
}

std::uint64_t DataStreamReader::ReadULong(Context& context) const
{
    struct Halves
    {
        std::int32_t High, Low;
    };
    const auto halves = Read<Halves>(context);
    // Each half becomes unsigned before it is widened. A low half of 0x80000000 would otherwise be
    // sign-extended and overwrite the high half with ones.
    return static_cast<std::uint64_t>(static_cast<std::uint32_t>(DataStreamUtils::ByteSwap(halves.High))) << 32 |
           static_cast<std::uint32_t>(DataStreamUtils::ByteSwap(halves.Low));
}

std::uint32_t DataStreamReader::ReadCompact(Context& context) const
{
    // Reading moves a copy, so after an error the caller's context still stands at the start of
    // the number.
    Context reached = context;
    std::uint64_t value = 0;
    for (int shift = 0; shift < 35; shift += 7)
    {
        const std::uint8_t byte = ReadByte(reached);
        // AC 02 gives 2C, which is 44, plus 2 << 7, which is 256: 300 again.
        value |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
        if (byte >= 0x80)
            continue;

        // Five groups carry 35 bits, so the sum is kept in 64 and checked here: FF FF FF FF 0F is
        // the largest number accepted, while FF FF FF FF 1F is refused.
        if (value > std::numeric_limits<std::uint32_t>::max())
            break;
        context = reached;
        return static_cast<std::uint32_t>(value);
    }
    throw FormatError("A compact number has more than 32 bits.");
}

void DataStreamReader::ThrowPastEnd(std::int32_t position, std::size_t count) const
{
    throw OutOfRangeError(fmt::format("{} bytes at {} lie past the end of a stream of {}.", count, position, _length));
}

}
