#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Localization
{

class Translation;

// Writes a table for translators, as comma-separated values.
struct CSVWriter
{
    static constexpr std::string_view KEY_HEADER = "KEY";
    static constexpr std::string_view TRANSLATION_HEADER = "TRANSLATION";
    static constexpr std::string_view COMMENT_HEADER = "COMMENT";

    // A cell that holds one of these is quoted. Each new delimiter joins them for the rest of the run.
    static inline std::vector<std::string> ESCAPE_SYMBOLS{"\r\n", "\n\r", "\n", "\r", "\\", "\"", ","};

    static void Export(const Translation& translation, const std::filesystem::path& path, bool writeHeader);

    static std::string CreateHeader(std::string_view delimiter);
    static std::string EscapeSymbols(std::string_view text);
};

}
