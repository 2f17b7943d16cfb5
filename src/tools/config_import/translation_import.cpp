/*
 * Merges translated files into the translation tables of each language. ReadTranslations looks for
 * one file per table, ReadTable walks its rows, and ReadRow compares a row with the table and sets
 * new content only if something differs. The changes are taken from the run's assets after each
 * row, so that each is printed with the place it came from.
 */
#include "tools/config_import/translation_import.h"

#include "engine/base/text.h"
#include "engine_support/localization/csv_helper.h"
#include "engine_support/localization/csv_writer.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/localization_config.h"
#include "engine_support/localization/translation.h"
#include "tools/config_import/import_utils.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;
using namespace Lib::Localization;

static void ReadRow(ImportRun& run, Translation& table, const Row& cells)
{
    auto read = Translation::TranslationRow::FromCells(cells);
    // The tags go before the comparison below, where they would otherwise count as a change.
    read.Translation = CSVHelper::StripWrapTags(read.Translation);
    if (read.Key.empty() || !Translation::TranslationRow::ValidateKey(read.Key))
        throw ImportError(Format("expected a key of letters, digits, \".\" and \"_\", found \"{0}\"", read.Key));

    auto known = std::ranges::find(table.Content(), read.Key, &Translation::TranslationRow::Key);
    // This points into the table's own rows, so it must not be used once SetContent has run.
    if (known != table.Content().end())
    {
        // A cell of nothing but blanks keeps the known text, so a file can't clear a translation
        // or a comment.
        read.Translation = Trim(read.Translation).empty() ? known->Translation : read.Translation;
        read.Comment = Trim(read.Comment).empty() ? known->Comment : read.Comment;
    }
    // A new key without a translation is left out even if it has a comment. A known key counts
    // only if its translation or comment differs.
    if (known == table.Content().end() ? read.Translation.empty()
                                       : read.Translation == known->Translation && read.Comment == known->Comment)
        return;

    auto rows = table.Content();
    // For a new key known is the end, so in a table of 5 rows the index is 5 and the list grows to
    // 6. A known key at 2 leaves the size at 5.
    auto index = std::size_t(known - table.Content().begin());
    rows.resize(std::max(rows.size(), index + 1));
    rows[index] = std::move(read);
    run.Assets.SetDirty(table);
    table.SetContent(std::move(rows));
}

static void ReadTable(ImportRun& run, Translation& table, const Sheet& sheet)
{
    for (std::size_t i = 0; i < sheet.Rows.size(); ++i)
    {
        auto& cells = sheet.Rows[i];
        // The test for a blank row comes first and so keeps front() away from a row without cells.
        // The header is optional: a first row with another key is read like the rest.
        if (Sheet::IsBlank(cells) || (i == 0 && cells.front() == CSVWriter::KEY_HEADER))
            continue;

        ++run.Rows;
        RunAt(sheet.PlaceOf(i), [&] { ReadRow(run, table, cells); });
        for (auto& change : run.Assets.TakeChanges(sheet.PlaceOf(i)))
            run.Print(Format("{0}, {1}: {2}", sheet.PlaceOf(i), cells.front(), change));
    }
}

void ReadTranslations(ImportRun& run, const std::optional<std::filesystem::path>& folder)
{
    auto* config = run.Assets.Store().Load<LocalizationConfig>("LocalizationConfig");
    if (!config)
        throw ImportError("The content has no LocalizationConfig.");

    for (auto* language : config->LanguagesSettings)
    {
        // A given folder stands in for those of all languages.
        const auto from = folder.value_or(language->TranslationFolder);
        if (!std::filesystem::is_directory(from))
            throw ImportError(Format("There is no folder \"{0}\" for {1}", from.string(), language->Name()));

        // The table's own delimiter counts here, not the one guessed from the header.
        for (auto* table : language->Translations())
            if (auto file = from / (table->ExportFileName + ".csv"); std::filesystem::exists(file))
                ReadTable(run, *table, Sheet::ReadFile(file, table->ImportDelimiter.at(0)));
    }
}

}
