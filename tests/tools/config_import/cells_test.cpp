#include "tools/config_import/import_utils.h"
#include "tools/config_import/sheets/sheet.h"

#include <gtest/gtest.h>

using namespace App::ConfigImport;

TEST(Cells, TextsAreCutIntoRows)
{
    const std::pair<const char*, std::vector<Row>> cases[] = {
        {"", {}},
        {"a;b\r\nc; d \n", {{"a", "b"}, {"c", " d "}}},
        {"a;", {{"a", ""}}},
        {"a\n\nb", {{"a"}, {""}, {"b"}}},
        {"\"a;b\";\"two\r\nlines\"", {{"a;b", "two\nlines"}}},
        {"\"say \"\"hi\"\"\";x\"y;z\"", {{"say \"hi\"", "xy;z"}}},
        {"a;\"never;ends\nb", {{"a", "never;ends\nb"}}},
    };
    for (auto& [text, rows] : cases)
        EXPECT_EQ(CsvTextReader::IterateFromString(text, ';'), rows) << text;
}

TEST(Cells, NumbersAreRoundedOnce)
{
    const std::pair<const char*, std::optional<float>> floats[] = {
        {"2.5", 2.5f}, {" -1e3 ", -1000}, {"5.3%", 0.053f}, {"0.7%", 0.007f}, {"", 0},
        {"7,5", {}},   {"1 000", {}},     {"NaN", {}},      {"1e39", {}},
    };
    for (auto [text, number] : floats)
        if (number)
            EXPECT_EQ(ImportUtils::ReadFloat(text), *number) << text;
        else
            EXPECT_THROW(ImportUtils::ReadFloat(text), ImportError) << text;

    const std::pair<const char*, std::optional<std::int32_t>> ints[] = {
        {"16777217", 16777217}, {"2.5", 2}, {"3.5", 4}, {"-2147483648", INT32_MIN}, {"2147483648", {}}, {"5%", {}},
    };
    for (auto [text, number] : ints)
        if (number)
            EXPECT_EQ(ImportUtils::ReadInt(text), *number) << text;
        else
            EXPECT_THROW(ImportUtils::ReadInt(text), ImportError) << text;
}
