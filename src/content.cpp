// Checks the authored content and writes what the game reads.
//
//   content [SOURCE [BUILD]] [-exportTranslations FOLDER] [-showMaps FOLDER] [-buttonTypes] [-choices]
//
// Without arguments: from content/ in the working folder to the folder data/ beside this program. Every
// mistake is printed with its file and place; any makes the program fail. The first switch also writes each table
// of texts into a file for translators. The second draws each map's minimap and plan, and prints its counts. The
// third lists the kinds of buttons that telemetry knows, the fourth what authors of crates and tasks choose from.

#include "config/meta/authors_choices.h"
#include "content_step.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine_support/localization/csv_writer.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/localization_config.h"
#include "register_all_types.h"
#include "start_up.h"
#include "telemetry/client/stat_event_behaviours.h"
#include "tools/level/level_tool.h"

#include <cstdio>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

using namespace Lib::Engine;

static const Lib::Localization::LocalizationConfig& LanguagesOf(AssetStore& store)
{
    auto* config = store.Load<Lib::Localization::LocalizationConfig>("LocalizationConfig");
    if (!config)
        throw FileNotFoundError("The content has no LocalizationConfig.");
    return *config;
}

static void PrintChoices(AssetStore& store)
{
    for (auto* language : LanguagesOf(store).LanguagesSettings)
        if (language->Language == SystemLanguage::English)
            std::fputs(Mechanic::Battle::Impl::Shared::Configs::ListAuthorsChoices(*language).c_str(), stdout);
}

static void ExportTranslations(AssetStore& store, const std::filesystem::path& folder)
{
    Files::CreateFolder(folder);
    std::set<std::string> names;
    for (auto* language : LanguagesOf(store).LanguagesSettings)
        for (auto* table : language->Translations())
        {
            if (!names.insert(table->ExportFileName).second)
                throw InvalidOperationError("Two tables have the export file name " + table->ExportFileName + ".");
            Lib::Localization::CSVWriter::Export(*table, folder / (table->ExportFileName + ".csv"), true);
        }
    std::printf("content: %zu tables for translators\n", names.size());
}

static int Run(const std::filesystem::path& source, const std::filesystem::path& build,
               const std::optional<std::filesystem::path>& translations,
               const std::optional<std::filesystem::path>& pictures, bool listButtonTypes, bool listChoices)
{
    RegisterAllTypes(Types());
    InstallNodeSteps();
    DiskFolder from(source), to(build), shown(pictures.value_or(""));
    App::Level::MapShow show{shown};
    auto result = RunContentStep(from, to, pictures ? &show : nullptr);
    std::fputs(show.Summaries.c_str(), stdout);

    for (auto& fault : result.Faults)
        std::fprintf(stderr, "%s\n", fault.c_str());
    std::printf("content: %zu files, %d bakes, %zu faults, hash %08x\n", result.Files.Files().size(), result.Bakes,
                result.Faults.size(), result.Hash);
    if (!result.Faults.empty())
        return 1;
    if (translations)
        ExportTranslations(*result.Store, *translations);
    if (listButtonTypes)
        App::Statistics::Client::ButtonTypeObject::CopyNames(*result.Store);
    if (listChoices)
        PrintChoices(*result.Store);
    return 0;
}

int main(int count, char** arguments)
{
    try
    {
        std::vector<std::filesystem::path> folders;
        std::optional<std::filesystem::path> translations, pictures;
        bool listButtonTypes = false, listChoices = false;
        for (int i = 1; i < count; ++i)
        {
            const std::string word = arguments[i];
            auto* folder = word == "-exportTranslations" ? &translations : word == "-showMaps" ? &pictures : nullptr;
            if (word == "-buttonTypes")
                listButtonTypes = true;
            else if (word == "-choices")
                listChoices = true;
            else if (!folder)
                folders.emplace_back(word);
            else if (++i < count)
                *folder = arguments[i];
            else
                throw ArgumentError(word + " needs a folder.", word);
        }

        const auto beside = std::filesystem::absolute(arguments[0]).parent_path() / "data";
        return Run(!folders.empty() ? folders[0] : "content", folders.size() > 1 ? folders[1] : beside, translations,
                   pictures, listButtonTypes, listChoices);
    }
    catch (...)
    {
        std::fprintf(stderr, "content: %s\n", DescribeError(std::current_exception()).c_str());
        return 2;
    }
}
