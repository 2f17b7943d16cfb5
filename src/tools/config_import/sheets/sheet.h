#pragma once

#include "engine/assets/content_folder.h"
#include "engine/scene/scene_behaviour.h"
#include "tools/config_import/sheets/csv_text_reader.h"

namespace App::ConfigImport
{

using Lib::Engine::TypeBuilder;

// An exported table. Its rows count as the spreadsheet shows them: the header is row 1.
struct Sheet
{
    std::string Name; // "Levels.csv"
    std::vector<Row> Rows;

    // A byte order mark is dropped. Bytes that are not UTF-8 are an ImportError that names the row.
    static Sheet Read(std::string name, std::string_view text, char delimiter);

    // Without a delimiter, that of its header.
    static Sheet ReadFile(const std::filesystem::path& path, std::optional<char> delimiter = {});

    // "Levels.csv row 14"
    std::string PlaceOf(std::size_t index) const;

    // as exports write a row without text
    static bool IsBlank(const Row& row);
};

// Says which sheets the job on its node reads.
class ICSVReaderProvider : public Lib::Engine::SceneBehaviour
{
public:
    virtual std::vector<Sheet> GetReaders(const Lib::Engine::IContentFolder& content) const = 0;

    static void Describe(TypeBuilder<ICSVReaderProvider>& type);
};

class CSVReader final : public ICSVReaderProvider
{
public:
    std::string csvFile; // "Assets/Import/Sheets/Drops.csv"
    std::string Delimiter = ";";
    bool On = true;

    std::vector<Sheet> GetReaders(const Lib::Engine::IContentFolder& content) const override;

    static void Describe(TypeBuilder<CSVReader>& type);
};

class CSVListReader final : public ICSVReaderProvider
{
public:
    struct CSVEntry
    {
        std::string csvFile;
        std::string Delimiter = ";";
        bool ImportThisCSV = true;

        static void Describe(TypeBuilder<CSVEntry>& type);
    };

    std::vector<CSVEntry> CSVs;

    std::vector<Sheet> GetReaders(const Lib::Engine::IContentFolder& content) const override;

    static void Describe(TypeBuilder<CSVListReader>& type);
};

}
