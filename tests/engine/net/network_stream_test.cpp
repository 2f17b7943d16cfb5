#include "engine/net/network_stream.h"

#include "engine/base/error.h"

#include <gtest/gtest.h>

namespace Lib::Engine::Streams
{
namespace
{

using Bytes = std::vector<std::uint8_t>;

enum class Colour : std::uint16_t
{
    Red = 0x1234
};

struct Pair
{
    std::uint8_t First;
    std::int16_t Second;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(First);
        stream.Process(Second);
    }
};

// A call that moves one value, and the bytes that it must write.
struct Case
{
    std::string Name;
    std::function<bool(INetworkStream&)> Move; // true when the argument holds the expected value afterwards
    Bytes Expected;
};

// On the writing stream the argument starts as `written`; on the reading one as something else.
template <class T>
Case Plain(std::string name, T written, Bytes expected)
{
    return {std::move(name),
            [=](INetworkStream& stream) {
                T value = dynamic_cast<NativeBitOutputStream*>(&stream) ? written : T{};
                if constexpr (std::is_enum_v<T>)
                    stream.ProcessEnum(value);
                else
                    stream.Process(value);
                return value == written;
            },
            std::move(expected)};
}

Case Compact(std::uint32_t written, Bytes expected)
{
    return {"compact " + std::to_string(written),
            [=](INetworkStream& stream) {
                std::uint32_t value = dynamic_cast<NativeBitOutputStream*>(&stream) ? written : 99;
                stream.ProcessCompact(value);
                return value == written;
            },
            std::move(expected)};
}

Case Quantized(float written, CastType type, int precision, Bytes expected, float read)
{
    return {"quantized " + std::to_string(written),
            [=](INetworkStream& stream) {
                const bool writing = dynamic_cast<NativeBitOutputStream*>(&stream);
                float value = writing ? written : -7;
                stream.Process(value, type, precision);
                return value == (writing ? written : read);
            },
            std::move(expected)};
}

TEST(NetworkStream, WritesAndReadsTheBytesThatPeersExpect)
{
    const Case cases[] = {
        Plain<std::uint8_t>("byte", 200, {200}),
        Plain("bool", true, {1}),
        Plain("float", 1.0f, {0, 0, 0x80, 0x3F}),
        Plain<std::int32_t>("int", -2, {0xFE, 0xFF, 0xFF, 0xFF}),
        Plain<std::int16_t>("short", 0x1234, {0x34, 0x12}),
        Plain<std::int64_t>("long", 1, {0, 0, 0, 0, 1, 0, 0, 0}),
        Plain<std::uint64_t>("ulong", 0x0102030405060708, {4, 3, 2, 1, 8, 7, 6, 5}),
        Plain("enumeration", Colour::Red, {0x34, 0x12}),
        Compact(0, {0}),
        Compact(127, {0x7F}),
        Compact(128, {0x80, 1}),
        Compact(300, {0xAC, 2}),
        Compact(0xFFFFFFFF, {0xFF, 0xFF, 0xFF, 0xFF, 0x0F}),
        Quantized(1.239f, CastType::Short, 100, {0x7B, 0}, 1.23f),
        Quantized(-1.239f, CastType::Short, 100, {0x85, 0xFF}, -1.23f),
        Quantized(400, CastType::Short, 100, {0x40, 0x9C}, -255.36f), // wraps
        Quantized(25.59f, CastType::Byte, 10, {0xFF}, 25.5f),
        Quantized(25.6f, CastType::Byte, 10, {0}, 0),
        Quantized(-70000.5f, CastType::Int, 100, {0x0E, 0x30, 0x95, 0xFF}, -70000.5f),
        Quantized(5, static_cast<CastType>(3), 100, {}, -7), // moves nothing
    };
    for (auto& c : cases)
    {
        NativeBitOutputStream output(8);
        EXPECT_TRUE(c.Move(output)) << c.Name;
        EXPECT_EQ(output.ToArrayAndFlush(), c.Expected) << c.Name;
        EXPECT_EQ(output.Length(), 0u);

        NativeBitInputStream input(c.Expected);
        EXPECT_TRUE(c.Move(input)) << c.Name;
        EXPECT_EQ(input.Position(), c.Expected.size()) << c.Name;
    }
}

TEST(NetworkStream, ARefusedCallLeavesTheStreamAsItWas)
{
    NativeBitOutputStream output(4);
    Pair pair{1, 2};
    output.Process(pair);

    std::uint32_t large = 0xFFFFFFFF;
    EXPECT_THROW(output.Process(large), OutOfRangeError);
    EXPECT_THROW(output.ProcessCompact(large), OutOfRangeError);
    EXPECT_THROW(output.AmendByte(3, 9), OutOfRangeError);
    EXPECT_THROW(output.RevertStreamPosition(4), OutOfRangeError);
    EXPECT_EQ(output.Length(), 3u);

    // the writer cuts back and goes on
    output.AmendByte(0, 7);
    output.RevertStreamPosition(1);
    EXPECT_THROW(output.RevertStreamPosition(2), OutOfRangeError);
    output.Process(pair.First);
    EXPECT_EQ(output.ToArrayAndFlush(), (Bytes{7, 1}));

    const Bytes bytes{5, 0xFF, 0xFF, 0xFF, 0xFF, 0x1F};
    NativeBitInputStream input(bytes);
    input.Process(pair.First);
    std::int64_t longer = 3;
    EXPECT_THROW(input.Process(longer), OutOfRangeError);
    EXPECT_THROW(input.ProcessCompact(large), FormatError); // 33 bits
    EXPECT_EQ(input.Position(), 1u);
    EXPECT_EQ(longer, 3);
    EXPECT_THROW(input.ToArrayAndFlush(), NotSupportedError);

    output.Dispose();
    EXPECT_THROW(output.Process(large), NullReferenceError);
    EXPECT_THROW(output.Dispose(), NullReferenceError);
}

TEST(NetworkStream, CopiesOfAWriterShareItsBytes)
{
    DataStreamWriter writer(16);
    DataStreamWriter copy = writer;
    writer.Write(std::uint8_t{9});
    EXPECT_EQ(copy.Length(), 1);
    EXPECT_EQ(copy.GetNativeSlice(0, 1)[0], 9);
    EXPECT_THROW(copy.GetNativeSlice(10, 7), OutOfRangeError);

    writer.SetLength(15);
    EXPECT_THROW(writer.SetLength(16), OutOfRangeError);
    EXPECT_THROW(writer.SetLength(-1), OutOfRangeError);
    EXPECT_EQ(writer.Length(), 15);
}

}
}
