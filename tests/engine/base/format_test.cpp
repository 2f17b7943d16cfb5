/*
 * Checks how placeholders are filled: numbers with and without a spec, malformed texts, and enum
 * members. Names of enum members come from a finder installed for the whole process, so the last
 * test takes its finder out again.
 */
#include "engine/base/error.h"
#include "engine/base/format.h"

#include <cmath>
#include <gtest/gtest.h>
#include <limits>

namespace Lib::Engine
{

TEST(Format, WritesNumbersAsTheirSpecsSay)
{
    constexpr double infinity = std::numeric_limits<double>::infinity();
    struct
    {
        // Halves are rounded away from zero on the shortest decimal text: 2.5 gives 3. A minus
        // sign goes once the result is zero, so -0.04 becomes "0.0". Zeros in a spec count digits
        // without the sign: -7 with 000 is "-007". Specs for numbers leave text, NaN and infinity
        // as they are.
        const char* Text;
        FormatArgument Argument;
        const char* Expected;
    } cases[] = {
        {"{0}", 0.1f, "0.1"},
        {"{0}", 100000.0, "100000"},
        {"{0}", 16777216.0f, "16777216"},
        {"{0}", 1e20, "1e+20"},
        {"{0}", -0.0f, "0"},
        {"{0}", std::numeric_limits<int64_t>::min(), "-9223372036854775808"},
        {"{0}", infinity, "Infinity"},
        {"{0:F2}", std::nan(""), "NaN"},
        {"{0}", true, "True"},
        {"{0:F1}", "text", "text"},
        {"[{0}]", std::optional<int>(), "[]"},
        {"{0:000}", -7, "-007"},
        {"{0:00}", 123, "123"},
        {"{0:0}", 2.5f, "3"},
        {"{0:0}", 0.49f, "0"},
        {"{0:0}", -0.4f, "0"},
        {"{0:D3}", 5u, "005"},
        {"{0:F1}", -0.04, "0.0"},
        {"{0:F1}", 0.05, "0.1"},
        {"{0:F1}", 9.95, "10.0"},
        {"{0:F2}", 2.675, "2.68"}, // the number itself lies below the half, its text does not
        {"{0:F2}", 3, "3.00"},
        {"{0:0.##}", 1.5, "1.5"},
        {"{0:0.##}", 1.996, "2"},
        {"{0:0.###}", 0.0006, "0.001"},
        {"{0:0.#}", 100, "100"},
        {"{0:n3}", 1234567.8, "1,234,567.800"},
        {"{0:n3}", 999.9996, "1,000.000"},
        {"{0:n3}", 123, "123.000"},
        {"{{0}} {{{0}}}", 1, "{0} {1}"},
    };
    for (auto& c : cases)
        EXPECT_EQ(Format(c.Text, c.Argument), c.Expected) << c.Text;
}

TEST(Format, RefusesTextsThatCannotBeMeant)
{
    // One argument is passed, so {1} already points past the end.
    for (const char* text : {"{1}", "{0", "{", "}", "{0:F9}", "{}", "{-1}", "{x}", "{99999999999}", "{0:}"})
        EXPECT_THROW(Format(text, 1), FormatError) << text;
}

enum class Colour
{
    Red = 3,
};

TEST(Format, NamesMembersOnceSomebodyKnowsThem)
{
    // Printed before a finder exists, to show that the missing name is not remembered.
    EXPECT_EQ(Format("{0}", Colour::Red), "3");

    SetEnumNameFinder([](std::type_index type, int64_t number) -> std::string {
        return type == typeid(Colour) && number == 3 ? "Red" : "";
    });
    // An empty name makes the number appear, as with 4. A numeric spec asks for the number even
    // where a name is known.
    EXPECT_EQ(Format("{0} {1} {0:00}", Colour::Red, Colour(4)), "Red 4 03");
    SetEnumNameFinder(nullptr);
}

}
