/*
 * Checks values that are read from texts or found by name: enum members, described fields, version
 * tags and dates. A small set of types is described and registered once, and the enum and property
 * tests work through those descriptions. The version and date tests need no registered types and
 * therefore stand outside the fixture.
 */
#include "core/basis/property_path_utils.h"
#include "core/basis/rfc3339_date_time.h"
#include "core/basis/semantic_version.h"
#include "core/basis/string_enum.h"
#include "engine/describe/type_builder.h"
#include "tests/core/core_types.h"

#include <gtest/gtest.h>

using namespace Lib::Basis;
using namespace Lib::Engine;

namespace Shop
{

enum class Currency
{
    None,
    Hard,
    Soft,
    Secret
};
void Describe(EnumBuilder<Currency>& values)
{
    // None has an empty text, Secret has no text at all. The tests rely on this difference.
    values.Define({VALUE(None, ""), VALUE(Hard, "hard"), VALUE(Soft, "soft"), VALUE(Secret)});
}

class Product
{
public:
    // The field is protected but described all the same, so it can be reached by name with the
    // invasive flags.
    static void Describe(TypeBuilder<Product>& type) { type.Define({FIELD(_price)}); }

protected:
    float _price = 5;
};

class Sword : public Product
{
public:
    std::optional<int> Level;
    std::string Name = "Biter";

    float Worth() const { return _price; }

    static void Describe(TypeBuilder<Sword>& type)
    {
        // Worth has no setter and so can only be read by name.
        type.Define<Product>({FIELD(Level), FIELD(Name), PROPERTY(Worth)});
    }
};

void RegisterTypes()
{
    AddCoreTypes();
    Types().Add<Currency>();
    Types().Add<Product>();
    Types().Add<Sword>();
    // Comes last, after every type has been added.
    Types().Seal();
}

}

using namespace Shop;

class DescribedValuesTest : public testing::Test
{
protected:
    // Runs once for the whole suite, so the types aren't added again for each test.
    static void SetUpTestSuite() { RegisterTypes(); }
};

TEST_F(DescribedValuesTest, MembersHaveTheirTextsBothWays)
{
    EXPECT_EQ(StringEnum::GetStringValue(Currency::None), "");
    EXPECT_EQ(StringEnum::GetStringValue(Currency::Secret), std::nullopt);
    EXPECT_EQ(StringEnum::Parse<Currency>("soft"), Currency::Soft);
    // Only the described text counts, with its exact case. The member's own name isn't accepted,
    // not even for Secret, which has nothing else.
    EXPECT_THROW(StringEnum::Parse<Currency>("Soft"), FormatError);
    EXPECT_THROW(StringEnum::Parse<Currency>("Secret"), FormatError);
    EXPECT_THROW(StringEnum::Parse(*TypePointer<int>, "soft"), ArgumentError);

    // Unlike GetStringValue this always finds a text: the described one, else the member's name,
    // else the number.
    EXPECT_EQ(ToValueString(Currency::Hard), "hard");
    EXPECT_EQ(ToValueString(Currency::Secret), "Secret");
    EXPECT_EQ(ToValueString(static_cast<Currency>(9)), "9");
}

TEST_F(DescribedValuesTest, MembersAreTextsInJson)
{
    EXPECT_EQ(StringEnum::WriteJson<Currency>(Currency::Hard), JsonValue("hard"));
    // A member without a text is written as null.
    EXPECT_EQ(StringEnum::WriteJson<Currency>(Currency::Secret), JsonValue());
    EXPECT_EQ(StringEnum::ReadJson<Currency>("hard", false), Currency::Hard);
    // An empty text reads as no value, although it is the text of None, so None doesn't survive a
    // round trip through JSON.
    EXPECT_EQ(StringEnum::ReadJson<Currency>("", false), std::nullopt);
    // The flag says whether null is allowed. It doesn't open the way for other kinds of JSON, such
    // as the number below.
    EXPECT_EQ(StringEnum::ReadJson<Currency>(JsonValue(), true), std::nullopt);
    EXPECT_THROW(StringEnum::ReadJson<Currency>(JsonValue(), false), Error);
    EXPECT_THROW(StringEnum::ReadJson<Currency>(1, true), Error);
}

TEST_F(DescribedValuesTest, PropertiesAreFoundByName)
{
    using Utils = PropertyPathUtils;
    constexpr auto invasive = Utils::INVASIVE_BINDING_FLAGS;
    Sword sword;

    EXPECT_EQ(Utils::GetMember<float>(sword, "_price", invasive), 5);
    // Without the invasive flags a field that isn't public counts as missing.
    EXPECT_THROW(Utils::GetMember<float>(sword, "_price"), Error);
    EXPECT_FALSE(Utils::TryGetMember<int>(sword, "Name")) << "another type";
    // The member exists and its type fits, but an empty optional is reported as not found.
    EXPECT_FALSE(Utils::TryGetMember<std::optional<int>>(sword, "Level")) << "no value";

    Utils::SetMember(sword, "Level", std::optional(3));
    EXPECT_EQ(sword.Level, 3);
    // The Try form answers with false for a member that can't be written, and the sword stays as
    // it is.
    EXPECT_FALSE(Utils::TrySetMember(sword, "Worth", 9.0f));
    EXPECT_FALSE(Utils::HasWritableMember(sword, "Worth"));
    EXPECT_TRUE(Utils::TrySetMember(sword, "_price", 9.0f, invasive));
    EXPECT_EQ(sword.Worth(), 9);
}

TEST(SemanticVersion, ReadsBuildTags)
{
    // What follows the plus is checked but not kept. A hyphen behind the plus belongs to that
    // part, so "+a-b" leaves the pre-release empty.
    EXPECT_EQ(SemanticVersion::FromBuildTag("v1.2.14-release.2+build.7"), (SemanticVersion{1, 2, 14, "release.2"}));
    EXPECT_EQ(SemanticVersion::FromBuildTag("v0.0.1+a-b"), (SemanticVersion{0, 0, 1, ""}));
    // A leading zero is only wrong in a part made of digits alone: "0a" passes, "01" below
    // doesn't.
    EXPECT_EQ(SemanticVersion::FromBuildTag("v1.2.3-0a.-"), (SemanticVersion{1, 2, 3, "0a.-"}));
    for (auto* tag : {"", "v", "1.2.14", "v01.2.3", "v1.2", "v1.2.3.4", "v1.2.3-", "v1.2.3-01", "v1.2.3-a..b",
                      "v1.2.3+", "v1.2.3+a+b", "v1.2.3 ", "v1.-2.3", "v+1.2.3"})
        EXPECT_THROW(SemanticVersion::FromBuildTag(tag), FormatError) << tag;
    // The layout is right but the number doesn't fit, hence another error than for a malformed
    // tag.
    EXPECT_THROW(SemanticVersion::FromBuildTag("v1.2.99999999999"), OverflowError);

    // Minor and patch take three digits each: 1 * 1000000 + 2 * 1000 + 14. A major of 1000 is
    // refused.
    EXPECT_EQ((SemanticVersion{1, 2, 14, ""}).ToGpBundleVersionCode(), 1002014);
    EXPECT_THROW((SemanticVersion{1000, 0, 0, ""}).ToGpBundleVersionCode(), InvalidOperationError);
}

TEST(RFC3339DateTime, ReadsTheEightLayouts)
{
    const RFC3339DateTime ten("2024-05-01T10:00:00Z");
    // All name the same moment: 12:00 at +02:00 is 10:00 UTC, and a text without an offset is
    // taken as UTC.
    for (auto* text : {"2024-05-01T12:00:00+02:00", "2024-05-01T10:00:00", "2024-05-01T10:00:00.00-00:00",
                       "2024-05-01T10:00:00.000000Z"})
        EXPECT_EQ(RFC3339DateTime(text), ten) << text;
    EXPECT_LT(ten, RFC3339DateTime("2024-05-01T10:00:00.01Z"));
    // The number of decimals is fixed by the layout: two or six are read above, while one, three
    // and seven are refused.
    for (auto* text : {"yesterday", "2024-05-01T10:00:00.123+00:00", "2024-05-01T10:00:00.5Z",
                       "2024-05-01T10:00:00.1234567Z", "2024-05-01T10:00:00.123"})
        EXPECT_THROW(RFC3339DateTime{text}, ArgumentError) << text;
}
