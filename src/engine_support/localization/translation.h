#pragma once

#include "engine/assets/asset.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Localization
{

// A table of texts in one language. When two rows have the same key, the first one counts.
class Translation : public Engine::Asset
{
public:
    struct TranslationRow
    {
        std::string Key;
        std::string Translation;
        std::string Comment;

        // Key, translation and comment, as translators send them back. Missing cells are empty texts.
        static TranslationRow FromCells(std::span<const std::string> cells);

        // Keys consist of letters, digits, "." and "_". An empty one is valid.
        static bool ValidateKey(std::string_view key);

        static void Describe(Engine::TypeBuilder<TranslationRow>& type);
    };

    static constexpr std::string_view KEY_CHARACTERS =
        "._0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";

    // the name and the column separator of the file that goes to the translators
    std::string ExportFileName = "ExportTranslation";
    std::string ExportDelimiter = ",";
    // and of the one that comes back
    std::string ImportDelimiter = ",";

    const std::vector<TranslationRow>& Content() const { return _content; }
    void SetContent(std::vector<TranslationRow> content);

    // none when no row has exactly this key
    const std::string* GetDataByKey(std::string_view key) const;

    // Appends a row, unless the key has a translation already; answers whether it did.
    bool AddNewTranslation(std::string_view key, std::string value, std::string comment);

    static void Describe(Engine::TypeBuilder<Translation>& type);

private:
    void SortRows();

    std::vector<TranslationRow> _content;
    std::vector<std::uint32_t> _byKey; // positions of the rows, ordered by key, then by position
};

}
