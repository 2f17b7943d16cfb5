/*
 * Gives the cells of one row their names and converts their text on demand. The constructor walks
 * the header and passes each entry through Set, which keeps keys and parameter numbers unique. Use
 * then hands out a value and marks its entry, and the value's own methods read the text. A failed
 * conversion ends in Refuse, which adds the column, the header and the text to the reason.
 */
#include "tools/config_import/sheets/source_values.h"

#include "engine/base/text.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;

void ImportedValue::Refuse(std::string_view expected, std::string_view reason) const
{
    throw CellError(Format(", column {0} \"{1}\": expected {2}, found \"{3}\" ({4})",
                           SpreadsheetColumn::LettersOf(Column), Header, expected, Text, reason));
}

// Refuse never returns, so the handler needs no value of its own. The CellError it throws is not
// caught here again, although it is an ImportError too.
float ImportedValue::ToFloat(bool strict) const
try
{
    return ImportUtils::ReadFloat(Text, strict);
}
catch (const ImportError& error)
{
    Refuse("a number such as 2.5 or 50%", error.what());
}

std::int32_t ImportedValue::ToInt(bool strict) const
try
{
    return ImportUtils::ReadInt(Text, strict);
}
catch (const ImportError& error)
{
    Refuse("a whole number", error.what());
}

std::int16_t ImportedValue::ToShort() const
{
    constexpr auto expected = "a number from -32768 to 32767";
    // Read with 32 bits first, so that 40000 is refused below and not wrapped by the cast.
    auto number = ToInt(true);
    if (number > ImportUtils::MAX_SHORT)
        Refuse(expected, "A short value higher than short max value");
    // The negative side reaches one further than the positive one.
    if (number < -ImportUtils::MAX_SHORT - 1)
        Refuse(expected, "A short value lower than short min value");
    return std::int16_t(number);
}

bool ImportedValue::ToBool() const
{
    // The words are in lower case because the text is lowered before the search. An empty cell
    // means no.
    static const std::set<std::string> yes{"1", "yes", "да", "v"}, no{"0", "no", "нет", "x", "-", ""};
    auto word = ToLower(Text);
    if (!yes.contains(word) && !no.contains(word))
        Refuse("yes or no", "Unknown bool value: " + Text);
    return yes.contains(word);
}

// 3 of "param03"
static std::optional<std::int32_t> NumberBehind(std::string_view base, std::string_view header)
{
    return header.starts_with(base) ? TryParseInt<std::int32_t>(header.substr(base.size())) : std::nullopt;
}

SourceValues::SourceValues(const Row& header, const Row& row)
{
    // Gives the first column of that name, or the header's size if there is none.
    auto findColumn = [&](const std::string& name) {
        return std::size_t(std::ranges::find(header, name) - header.begin());
    };

    for (std::size_t column = 0; column < header.size(); ++column)
    {
        auto& name = header[column];
        if (name == TYPE_COLUMN_NAME || name == KEYWORD_COLUMN_NAME || !IsVisible(name))
            continue;

        if (auto number = NumberBehind("param", name))
        {
            auto value = findColumn(Format("value{0}", *number));
            if (value == header.size())
                throw ImportError("Can't find value for " + name);
            // With "power" under param1 and 5 under value1 the key is "power", while the value
            // keeps the header and column of value1, so that an error points at the cell with the
            // 5. A pair without a name gives no entry.
            if (!row[column].empty())
                Set({row[column], number, {header[value], value, row[value]}});
        }
        else if (auto pair = NumberBehind("value", name))
        {
            // The value's cell is taken along with its param column, so here only the partner's
            // presence is checked.
            if (findColumn(Format("param{0}", *pair)) == header.size())
                throw ImportError("Can't find param name for " + name);
        }
        else
            Set({name, {}, {name, column, row[column]}});
    }
}

void SourceValues::Set(ValueEntry entry)
{
    // An entry of the same name leaves before the numbers are compared, so a replaced parameter no
    // longer holds its number.
    std::erase_if(Entries, [&](auto& other) { return other.Key == entry.Key; });
    if (entry.CustomParamIndex &&
        std::ranges::count(Entries, entry.CustomParamIndex, &ValueEntry::CustomParamIndex) > 0)
        throw ImportError(Format("Two parameters share value{0}", *entry.CustomParamIndex));
    Entries.push_back(std::move(entry));
}

bool SourceValues::IsVisible(std::string_view header)
{
    // isalnum is undefined for negative values, hence the unsigned letter; the limit of 128 keeps
    // the answer for other bytes independent of the locale.
    return !header.empty() && std::ranges::all_of(header, [](unsigned char letter) {
        return letter == '_' || (letter < 128 && std::isalnum(letter));
    });
}

bool SourceValues::Has(std::string_view key) const { return std::ranges::count(Entries, key, &ValueEntry::Key) > 0; }

// The pointer leads into Entries and holds only until that list changes.
const ImportedValue* SourceValues::Use(std::string_view key)
{
    auto entry = std::ranges::find(Entries, key, &ValueEntry::Key);
    if (entry == Entries.end())
        return nullptr;
    entry->IsUsed = true;
    return &entry->Value;
}

}
