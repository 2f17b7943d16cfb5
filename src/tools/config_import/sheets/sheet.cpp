/*
 * Loads exported tables as named sheets, either from a path on disk or through the content folder
 * for the components that list them. Both ways end in Read, which cuts the text into rows first
 * and checks the encoding afterwards, so that an error can name the row.
 */
#include "tools/config_import/sheets/sheet.h"

#include "engine/base/files.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "tools/config_import/import_utils.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;

Sheet Sheet::Read(std::string name, std::string_view text, char delimiter)
{
    // The mark has to go before the cutting, or it would stick to the first header cell and that
    // name would no longer match.
    Sheet sheet{std::move(name), CsvTextReader::IterateFromString(WithoutByteOrderMark(text), delimiter)};
    for (std::size_t row = 0; row < sheet.Rows.size(); ++row)
        if (!std::ranges::all_of(sheet.Rows[row], &IsValidUtf8))
            throw ImportError(sheet.PlaceOf(row) + ": expected UTF-8, found other bytes");
    return sheet;
}

Sheet Sheet::ReadFile(const std::filesystem::path& path, std::optional<char> delimiter)
{
    const auto bytes = Files::ReadBytes(path);
    const std::string text(bytes.begin(), bytes.end());
    // The guess may see a byte order mark, which holds none of the letters it looks for.
    return Read(path.filename(), text, delimiter.value_or(CsvTextReader::GuessDelimiter(text)));
}

std::string Sheet::PlaceOf(std::size_t index) const { return Format("{0} row {1}", Name, index + 1); }

// A row with no cells at all counts as blank too, but a cell with a space does not.
bool Sheet::IsBlank(const Row& row) { return std::ranges::all_of(row, &std::string::empty); }

static Sheet ReadSheet(const IContentFolder& content, const std::string& fullPath, const std::string& delimiter)
{
    // The size counts bytes, so a single character outside ASCII is refused as well.
    if (delimiter.size() != 1)
        throw ImportError(Format("{0}: expected a delimiter of one character, found \"{1}\"", fullPath, delimiter));
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path becomes the
    // name.
    return Sheet::Read(fullPath.substr(fullPath.rfind('/') + 1), content.Read(ImportUtils::InContent(fullPath)),
                       delimiter[0]);
}

std::vector<Sheet> CSVReader::GetReaders(const IContentFolder& content) const
{
    // The delimiter of a reader that is switched off is not checked.
    return On ? std::vector{ReadSheet(content, csvFile, Delimiter)} : std::vector<Sheet>();
}

std::vector<Sheet> CSVListReader::GetReaders(const IContentFolder& content) const
{
    std::vector<Sheet> sheets;
    for (auto& entry : CSVs)
        if (entry.ImportThisCSV)
            sheets.push_back(ReadSheet(content, entry.csvFile, entry.Delimiter));
    return sheets;
}

void ICSVReaderProvider::Describe(TypeBuilder<ICSVReaderProvider>& type) { type.Define<SceneBehaviour>({}); }

void CSVReader::Describe(TypeBuilder<CSVReader>& type)
{
    type.Define<ICSVReaderProvider>({FIELD(csvFile), FIELD(Delimiter), FIELD(On)});
}

void CSVListReader::CSVEntry::Describe(TypeBuilder<CSVEntry>& type)
{
    type.Define({FIELD(csvFile), FIELD(Delimiter), FIELD(ImportThisCSV)});
}

void CSVListReader::Describe(TypeBuilder<CSVListReader>& type) { type.Define<ICSVReaderProvider>({FIELD(CSVs)}); }

}
