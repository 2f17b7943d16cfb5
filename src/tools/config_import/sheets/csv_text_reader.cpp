/*
 * Cuts the text of an exported table into rows of cells in one pass, and turns column letters into
 * indexes and back. A cell and a row grow until a delimiter or a line feed outside quotes closes
 * them; what is left at the end of the text becomes the last row. No state is kept between calls.
 */
#include "tools/config_import/sheets/csv_text_reader.h"

#include "engine/base/error.h"

#include <algorithm>
#include <utility>

namespace App::ConfigImport
{

std::vector<Row> CsvTextReader::IterateFromString(std::string_view text, char delimiter)
{
    std::vector<Row> rows;
    Row row;
    std::string cell;
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i)
    {
        const char letter = text[i];
        if (letter == '\r')
            continue;

        // At the last letter i + 1 equals the size, which substr still accepts, so a final quote
        // simply closes.
        if (letter == '"' && isQuoted && text.substr(i + 1).starts_with('"'))
            cell += text[++i];
        else if (letter == '"')
            isQuoted = !isQuoted;
        else if (isQuoted || (letter != '\n' && letter != delimiter))
            cell += letter;
        else
        {
            // The cell is closed before the row, so an empty line gives a row of one empty cell.
            row.push_back(std::exchange(cell, {}));
            if (letter == '\n')
                rows.push_back(std::exchange(row, {}));
        }
    }

    // a delimiter or a closing quote at the very end stands for a cell, even an empty one
    if (!cell.empty() || text.ends_with(delimiter) || (text.ends_with('"') && !isQuoted))
        row.push_back(std::move(cell));
    if (!row.empty())
        rows.push_back(std::move(row));
    return rows;
}

char CsvTextReader::GuessDelimiter(std::string_view text)
{
    auto first = text.find_first_of(";,\t\n");
    return first == text.npos || text[first] == '\n' ? ';' : text[first];
}

std::string RenderRow(const Row& row)
{
    std::string text;
    for (auto& cell : row)
        text += cell + "|";
    return text;
}

static constexpr std::size_t LetterCount = 26;

std::size_t SpreadsheetColumn::IndexOf(std::string_view letters)
{
    if (letters.empty() || letters.size() > 2 ||
        std::ranges::any_of(letters, [](char c) { return c < 'A' || c > 'Z'; }))
        throw Lib::Engine::FormatError("One-letter and two-letters columns only");

    std::size_t number = 0;
    // "AB" gives 1, then 1 * 26 + 2 = 28, and so index 27.
    for (char letter : letters)
        number = number * LetterCount + std::size_t(letter - 'A' + 1);
    return number - 1;
}

std::string SpreadsheetColumn::LettersOf(std::size_t index)
{
    // 27 gives the letters of 27 / 26 - 1 = 0, "A", and then "B" for the remainder 1.
    return (index < LetterCount ? "" : LettersOf(index / LetterCount - 1)) + char('A' + index % LetterCount);
}

}
