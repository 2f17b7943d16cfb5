#include "engine_support/localization/csv_writer.h"

#include "core/basis/string_extension.h"
#include "engine/base/files.h"
#include "engine/base/text.h"
#include "engine_support/localization/csv_helper.h"
#include "engine_support/localization/translation.h"

#include <algorithm>

namespace Lib::Localization
{

static bool HoldsEscapeSymbol(std::string_view text)
{
    return std::ranges::any_of(CSVWriter::ESCAPE_SYMBOLS, [&](auto& symbol) { return text.contains(symbol); });
}

std::string CSVWriter::CreateHeader(std::string_view delimiter)
{
    std::string header(KEY_HEADER);
    return header.append(delimiter).append(TRANSLATION_HEADER).append(delimiter).append(COMMENT_HEADER);
}

std::string CSVWriter::EscapeSymbols(std::string_view text)
{
    if (Engine::Trim(text).empty())
        return {};
    if (!HoldsEscapeSymbol(text))
        return std::string(text);
    return "\"" + Basis::Replace(std::string(text), "\"", "\"\"") + "\"";
}

void CSVWriter::Export(const Translation& translation, const std::filesystem::path& path, bool writeHeader)
{
    auto& delimiter = translation.ExportDelimiter;
    if (!HoldsEscapeSymbol(delimiter))
        ESCAPE_SYMBOLS.push_back(delimiter);

    std::string text;
    if (writeHeader)
        text += CreateHeader(delimiter) + "\n";
    for (auto& row : translation.Content())
    {
        text.append(row.Key).append(delimiter);
        text.append(EscapeSymbols(CSVHelper::WrapRichTextTags(row.Translation))).append(delimiter);
        text.append(EscapeSymbols(row.Comment)).append("\n");
    }
    Engine::Files::WriteWhole(path, text);
}

}
