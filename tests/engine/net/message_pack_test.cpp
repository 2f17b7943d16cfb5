#include "engine/net/message_pack_codec.h"

#include "engine/base/error.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/values.h"
#include "engine/net/message_compression.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{
namespace
{

using Bytes = std::vector<std::uint8_t>;

enum class Mood : std::int8_t
{
    Bad = -1,
    Good = 10
};
void Describe(EnumBuilder<Mood>& values) { values.Define({VALUE(Bad), VALUE(Good)}); }

struct Shot
{
    std::uint16_t Id = 0;
    std::optional<Vector2> Direction;

    bool operator==(const Shot&) const = default;
    static void Describe(TypeBuilder<Shot>& type) { type.Define({FIELD(Id, .Key = 0), FIELD(Direction, .Key = 1)}); }
};

// Like a frame of input: one position is reserved, and it refuses to be without shots.
struct Frame
{
    std::int32_t Number = 0;
    Vector2 Move{};
    std::optional<std::vector<Shot>> Shots;

    void Check()
    {
        if (!Shots)
            throw ArgumentNullError("Shots");
    }
    static void Describe(TypeBuilder<Frame>& type)
    {
        type.Define({FIELD(Move, .Key = 1), FIELD(Number, .Key = 0), FIELD(Shots, .Key = 3)});
        type.AfterLoad<&Frame::Check>();
    }
};

struct Everything
{
    bool Flag = false;
    std::int32_t Signed = 0;
    std::uint32_t Unsigned = 0;
    float Fraction = 0;
    std::string Text;
    Bytes Payload;
    Guid Id;
    Mood Feeling = Mood::Good;
    Map<std::int32_t, Shot> Shots;
    std::unique_ptr<Shot> Last;

    static void Describe(TypeBuilder<Everything>& type)
    {
        type.Define({
            FIELD(Flag, .Key = 0),
            FIELD(Signed, .Key = 1),
            FIELD(Unsigned, .Key = 2),
            FIELD(Fraction, .Key = 3),
            FIELD(Text, .Key = 4),
            FIELD(Payload, .Key = 5),
            FIELD(Id, .Key = 6),
            FIELD(Feeling, .Key = 7),
            FIELD(Shots, .Key = 8),
            FIELD(Last, .Key = 9),
        });
    }
};

class MessagePack : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Types().Add<Mood>();
        Types().Add<Shot>();
        Types().Add<Frame>();
        Types().Add<Everything>();
        Types().Seal();
    }
};

template <class T>
Bytes Written(const T& value)
{
    MessagePackWriter writer;
    WriteValue(writer, value);
    return writer.Bytes();
}

template <class T>
T Parsed(const Bytes& bytes)
{
    MessagePackReader reader(bytes);
    return ReadValue<T>(reader);
}

TEST_F(MessagePack, NumbersTakeTheShortestForm)
{
    const struct
    {
        std::int64_t Value;
        Bytes Expected;
    } cases[] = {
        {0, {0}},
        {127, {0x7F}},
        {128, {0xCC, 0x80}},
        {300, {0xCD, 0x01, 0x2C}},
        {70000, {0xCE, 0x00, 0x01, 0x11, 0x70}},
        {1LL << 32, {0xCF, 0, 0, 0, 1, 0, 0, 0, 0}},
        {-1, {0xFF}},
        {-32, {0xE0}},
        {-33, {0xD0, 0xDF}},
        {-129, {0xD1, 0xFF, 0x7F}},
        {-32769, {0xD2, 0xFF, 0xFF, 0x7F, 0xFF}},
        {INT64_MIN, {0xD3, 0x80, 0, 0, 0, 0, 0, 0, 0}},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(Written(c.Value), c.Expected) << c.Value;
        EXPECT_EQ(Parsed<std::int64_t>(c.Expected), c.Value);
    }

    // any form will do as long as the value fits
    EXPECT_EQ(Parsed<std::uint16_t>({0xD1, 0x00, 0xFF}), 255);
    EXPECT_EQ(Parsed<float>({0xCC, 0x80}), 128.0f);
    EXPECT_EQ(Parsed<float>({0xCB, 0x3F, 0xF8, 0, 0, 0, 0, 0, 0}), 1.5f);
    EXPECT_THROW(Parsed<std::uint16_t>({0xCE, 0x00, 0x01, 0x11, 0x70}), FormatError);
    EXPECT_THROW(Parsed<std::uint8_t>({0xFF}), FormatError);
    EXPECT_THROW(Parsed<std::int8_t>({0xCC, 0x80}), FormatError);
}

TEST_F(MessagePack, RecordsAreArraysByKey)
{
    // the fields in key order, nil at the reserved position
    const Frame frame{200, {1, 0}, std::vector<Shot>{{7, {}}}};
    const Bytes bytes{0x94, 0xCC, 0xC8, 0x92, 0xCA, 0x3F, 0x80, 0, 0, 0xCA, 0, 0, 0, 0, 0xC0, 0x91, 0x92, 0x07, 0xC0};
    EXPECT_EQ(Written(frame), bytes);
    const auto read = Parsed<Frame>(bytes);
    EXPECT_EQ(read.Number, 200);
    EXPECT_EQ(read.Move, Vector2(1, 0));
    EXPECT_EQ(read.Shots, frame.Shots);

    // longer records are known to newer peers, shorter ones come from older ones
    EXPECT_EQ(Parsed<Shot>({0x94, 0x07, 0xC0, 0x91, 0xA1, 'x', 0x81, 0x01, 0x02}), (Shot{7, {}}));
    EXPECT_EQ(Parsed<Shot>({0x90}), Shot());
    EXPECT_EQ(Parsed<Shot>({0x92, 0x07, 0x91, 0x02}), (Shot{7, Vector2(2, 0)}));

    EXPECT_THROW(Parsed<Frame>({0x94, 0x01, 0x90, 0xC0, 0xC0}), ArgumentNullError);
    EXPECT_THROW(Parsed<Frame>({0x91, 0x01}), ArgumentNullError);
    EXPECT_THROW(Parsed<Frame>({0x92, 0x01, 0xC0}), FormatError);
    EXPECT_THROW(Parsed<Shot>({0xC0}), InvalidOperationError);
    EXPECT_FALSE(Parsed<std::optional<Shot>>({0xC0}));
}

Everything MakeEverything()
{
    Everything value;
    value.Flag = true;
    value.Signed = -70000;
    value.Unsigned = 4000000000;
    value.Fraction = 0.1f;
    value.Text = "Grüße, " + std::string(40, 'x');
    value.Payload = {1, 2, 3};
    value.Id = Guid::Parse("00112233-4455-6677-8899-aabbccddeeff");
    value.Feeling = Mood::Bad;
    value.Shots.Add(5, {1, Vector2(3, 4)});
    value.Shots.Add(-5, {2, {}});
    value.Last = std::make_unique<Shot>(9);
    return value;
}

TEST_F(MessagePack, EveryKindOfFieldComesBack)
{
    const Everything value = MakeEverything();
    const auto bytes = Written(value);
    const auto read = Parsed<Everything>(bytes);
    EXPECT_TRUE(EqualValues(&read, &value, *TypePointer<Everything>));
    EXPECT_EQ(Written(value.Id).size(), 38u);
    EXPECT_EQ(Written(value.Payload), (Bytes{0xC4, 3, 1, 2, 3}));

    // no beginning of it is a whole message
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_THROW(Parsed<Everything>({bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(size)}),
                     FormatError)
            << size;
}

TEST_F(MessagePack, ForgedMessagesFailBeforeTheyCost)
{
    const struct
    {
        std::string Name;
        Bytes Message;
    } cases[] = {
        {"endless array", {0xDD, 0xFF, 0xFF, 0xFF, 0xFF, 1, 2}},
        {"endless map", {0xDF, 0xFF, 0xFF, 0xFF, 0xFF, 1, 2}},
        {"endless text", {0x95, 0xC2, 0, 0, 0, 0xDB, 0xFF, 0xFF, 0xFF, 0xFF}},
        {"broken text", {0x95, 0xC2, 0, 0, 0, 0xA1, 0xFF}},
        {"same key twice", {0x99, 0xC2, 0, 0, 0, 0xC0, 0xC0, 0xA0, 0, 0x82, 1, 0x90, 1, 0x90}},
        {"wrong GUID", {0x97, 0xC2, 0, 0, 0, 0xC0, 0xC0, 0xA1, 'x'}},
        {"unused code", {0x9B, 0xC1}},
    };
    for (auto& c : cases)
        EXPECT_THROW(Parsed<Everything>(c.Message), FormatError) << c.Name;

    // arrays in arrays where a newer peer has a field that we skip
    Bytes deep{0x93, 0x07, 0xC0};
    deep.resize(60000, 0x91);
    EXPECT_THROW(Parsed<Shot>(deep), FormatError);
    deep.push_back(0xC0);
    EXPECT_EQ(Parsed<Shot>(deep).Id, 7);
}

TEST_F(MessagePack, LongMessagesArePacked)
{
    // 63 bytes stay as they are, 64 are packed, whether that helps or not
    for (const std::size_t size : {0u, 63u, 64u, 200u, 65536u})
    {
        Bytes message(size);
        for (std::size_t i = 0; i < size; ++i)
            message[i] = static_cast<std::uint8_t>(i * i >> 3);
        const auto packed = PackMessage(message);
        EXPECT_EQ(packed == message, size < 64) << size;
        EXPECT_EQ(UnpackMessage(packed), message) << size;
    }
    EXPECT_THROW(PackMessage(Bytes(65537)), ArgumentError);

    // written by another program
    Bytes foreign{0xC7, 0x19, 0x63, 0xD2, 0, 0, 0, 0x40, 0xAF, 0x92, 0xD2, 0, 0, 0,
                  5,    0x91, 0xC4, 0x37, 0, 1, 0, 0x1E, 0x50, 0,    0,    0, 0, 0};
    Bytes expected{0x92, 0xD2, 0, 0, 0, 5, 0x91, 0xC4, 0x37};
    expected.resize(64);
    EXPECT_EQ(UnpackMessage(foreign), expected);

    for (const std::uint32_t claimed : {0xFFFFFFFFu, 0u, 63u, 65u, 0x7FFFFFFFu})
    {
        for (int i = 0; i < 4; ++i)
            foreign[static_cast<std::size_t>(4 + i)] = static_cast<std::uint8_t>(claimed >> (24 - 8 * i));
        EXPECT_THROW(UnpackMessage(foreign), FormatError) << claimed;
    }
}

}
}
