#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace App::ConfigImport
{

using Row = std::vector<std::string>;

// Cuts a spreadsheet's export into rows of cells.
//
// - Nothing is trimmed. Carriage returns are dropped, also between quotes.
// - Quotes may begin anywhere in a cell; between them two quotes are one.
// - No text is wrong: a quote that never ends takes the rest.
struct CsvTextReader
{
    static std::vector<Row> IterateFromString(std::string_view text, char delimiter);

    // the first ";", "," or tab of the first line; ";" without one
    static char GuessDelimiter(std::string_view text);
};

// "a|b|"
std::string RenderRow(const Row& row);

// A column by its one or two letters.
struct SpreadsheetColumn
{
    // A is 0. Other lengths are a FormatError.
    static std::size_t IndexOf(std::string_view letters);
    static std::string LettersOf(std::size_t index);
};

}
