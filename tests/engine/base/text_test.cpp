/*
 * Checks the handling of UTF-8 text, changes of case, reading of numbers, and the text and byte
 * forms of a Guid. Many cases are malformed on purpose: text is repaired, while numbers and Guids
 * are refused.
 */
#include "engine/base/error.h"
#include "engine/base/guid.h"
#include "engine/base/text.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

TEST(Text, ReplacesWhatIsNoUtf8)
{
    struct
    {
        // A sequence that is cut off becomes one replacement character. Where the bytes can begin
        // no valid sequence, each byte becomes one of its own.
        std::string Text, Valid;
    } cases[] = {
        {"aя€😀", "aя€😀"},
        {"a\xFF", "a\uFFFD"},
        {"\xE2\x82z", "\uFFFDz"},                         // cut off
        {"\xC0\xAF", "\uFFFD\uFFFD"},                     // a slash in two bytes
        {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},           // half of a surrogate pair
        {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"}, // beyond the last character
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(ToValidUtf8(c.Text), c.Valid);
        EXPECT_EQ(IsValidUtf8(c.Text), c.Text == c.Valid) << c.Valid;
        EXPECT_EQ(ToUtf8(ToCharacters(c.Text)), c.Valid);
    }
}

TEST(Text, ChangesCaseOfTheAlphabetsInUse)
{
    // ß has no single capital letter and stays, and both forms of the small sigma become Σ.
    EXPECT_EQ(ToUpper("straße, ёлка ğüşıöç ÿ σας"), "STRAßE, ЁЛКА ĞÜŞIÖÇ Ÿ ΣΑΣ");
    // The sign × lies among the capital letters of its block but is no letter, so it must not be
    // shifted like them.
    EXPECT_EQ(ToLower("ЁЛКА ÇA Ÿ ×"), "ёлка ça ÿ ×");
    // A hyphen begins a new word, but an apostrophe does not.
    EXPECT_EQ(ToTitleCase("БЫСТРЫЙ fox-trot don't"), "Быстрый Fox-Trot Don't");
    EXPECT_TRUE(EqualsIgnoringCase("Жук", "жУК"));
}

TEST(Text, ReadsNumbersWhole)
{
    EXPECT_EQ(ParseInt<int32_t>(" -12 "), -12);
    EXPECT_EQ(ParseInt<uint8_t>("+255"), 255);
    EXPECT_THROW(ParseInt<uint8_t>("256"), OverflowError);
    EXPECT_EQ(ParseFloat<float>(ToText(0.1f)), 0.1f);
    EXPECT_EQ(ParseFloat<double>("-Infinity"), -std::numeric_limits<double>::infinity());
    // Too small for a float, it becomes 0, while a number too large throws.
    EXPECT_EQ(ParseFloat<float>("1e-60"), 0);
    EXPECT_THROW(ParseFloat<float>("1e60"), OverflowError);

    for (const char* text : {"", " ", "1x", "1,5", "+-1", "--1", "0x10", "1 2"})
    {
        EXPECT_THROW(ParseInt<int32_t>(text), FormatError) << text;
        EXPECT_EQ(TryParseFloat<float>(text), std::nullopt) << text;
    }
}

TEST(Guid, KeepsItsTextAndByteForms)
{
    const char* text = "00112233-4455-6677-8899-aabbccddeeff";
    Guid guid = Guid::Parse("00112233-4455-6677-8899-AABBCCDDEEFF");
    EXPECT_EQ(guid.ToString(), text);
    EXPECT_EQ(Guid::Parse("00112233445566778899aabbccddeeff"), guid);

    // The first three groups are stored with their lowest byte first, so 00112233 becomes 33 22 11
    // 00. The last eight bytes keep the order of the text.
    std::array<uint8_t, 16> bytes{0x33, 0x22, 0x11, 0x00, 0x55, 0x44, 0x77, 0x66,
                                  0x88, 0x99, 0xAA, 0xBB, 0xCC, 0xDD, 0xEE, 0xFF};
    EXPECT_EQ(guid.ToBytes(), bytes);
    EXPECT_EQ(Guid::FromBytes(bytes), guid);

    // Index 14 is the first digit of the third group, which holds the version: 4 means random.
    EXPECT_EQ(Guid::New().ToString()[14], '4');
    EXPECT_NE(Guid::New(), Guid::New());

    // These have a digit too few, hyphens in the wrong places, a letter that is no hex digit, and
    // a digit where a hyphen belongs.
    for (const char* bad : {"", "00112233-4455-6677-8899-aabbccddeef", "0011223344556677889-aabbccddeeff--",
                            "00112233445566778899aabbccddeefg", "00112233-4455-6677-88990aabbccddeeff"})
        EXPECT_THROW(Guid::Parse(bad), FormatError) << bad;
}

}
