#pragma once

#include "tools/config_import/import_utils.h"
#include "tools/config_import/sheets/csv_text_reader.h"

namespace App::ConfigImport
{

// A fault of one cell. Its text goes on from the name of the row: ", column E "power": expected ...".
class CellError final : public ImportError
{
public:
    using ImportError::ImportError;
};

// A cell, and where it stands.
struct ImportedValue
{
    std::string Header;
    std::size_t Column = 0;
    std::string Text;

    // Each fails with a CellError.
    float ToFloat(bool strict = false) const;
    std::int32_t ToInt(bool strict = false) const;
    std::int16_t ToShort() const;
    bool ToBool() const;
    [[noreturn]] void Refuse(std::string_view expected, std::string_view reason) const;
};

// The cells of one row by their names. A pair of columns paramN and valueN gives one cell that names itself.
class SourceValues
{
public:
    static constexpr std::string_view TYPE_COLUMN_NAME = "type";
    static constexpr std::string_view KEYWORD_COLUMN_NAME = "keyword";

    struct ValueEntry
    {
        std::string Key;
        std::optional<std::int32_t> CustomParamIndex;
        ImportedValue Value;
        bool IsUsed = false;
    };

    // The row has at least the header's cells. Of two entries with one name the later counts.
    SourceValues(const Row& header, const Row& row);

    // Columns with other headers are for notes.
    static bool IsVisible(std::string_view header);

    std::vector<ValueEntry> Entries;

    bool Has(std::string_view key) const;

    // marks it as used; none without it
    const ImportedValue* Use(std::string_view key);

private:
    void Set(ValueEntry entry);
};

}
