// Checks the authored content and writes what the game reads.
//
//   content [SOURCE [BUILD]] [SWITCH]...
//
// Without arguments: from content/ in the working folder to the folder data/ beside this program. Every
// mistake is printed with its file and place; any makes the program fail. When nothing has changed since a run without
// mistakes, it knows so at once. After that:
//
//   -exportTranslations FOLDER             writes each table of texts into a file for translators
//   -packsUrl ADDRESS                      a build that fetches its packs from there (docs/content.md); repeatable
//   -showMaps FOLDER                       draws each map's minimap and plan, and prints its counts
//   -buttonTypes                           lists the kinds of buttons that telemetry knows
//   -choices                               lists what authors choose from
//   -testDrop TABLE [CATEGORY [ROLLS]]     rolls a drop table
//   -showGraph COMPETITOR [LEAGUES [MINUTES]]  a competitor's day in a micro-league, moved by so many minutes
//
// These change the authored content instead, and build nothing (docs/sheets.md). They take -dryRun and -verbose:
//
//   -import JOB [-sheet FILE]... [-tag FLAG]
//   -importTranslations [FOLDER]
//
// The code is 0, or 1 for faults and failures, or 2 for a wrong command line.

#include "config/meta/authors_choices.h"
#include "content_step.h"
#include "engine/assets/build_record.h"
#include "engine/assets/pack_writer.h"
#include "engine/base/error.h"
#include "engine/base/file_lock.h"
#include "engine/base/files.h"
#include "engine/base/text.h"
#include "engine/scene/start_content.h"
#include "engine_support/localization/csv_writer.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/localization_config.h"
#include "importers.h"
#include "register_all_types.h"
#include "start_up.h"
#include "telemetry/client/stat_event_behaviours.h"
#include "tools/config_import/import_command.h"
#include "tools/config_import/import_utils.h"
#include "tools/config_import/previews.h"
#include "tools/config_import/saving/content_folders.h"
#include "tools/level/level_tool.h"

#include <fmt/format.h>

#include <cstdio>
#include <link.h>
#include <optional>
#include <set>
#include <span>
#include <string_view>
#include <unistd.h>
#include <vector>

using namespace Lib::Engine;
using namespace App::ConfigImport;

namespace
{

// Each switch takes the words behind it, as many as it can.
class Arguments
{
public:
    Arguments(int count, char** words)
    {
        // the fewest and the most
        static const std::map<std::string, std::pair<int, int>> switches{
            {"-exportTranslations", {1, 1}},
            {"-packsUrl", {1, 1}},
            {"-showMaps", {1, 1}},
            {"-buttonTypes", {0, 0}},
            {"-choices", {0, 0}},
            {"-testDrop", {1, 3}},
            {"-showGraph", {1, 3}},
            {"-import", {1, 1}},
            {"-sheet", {1, 1}},
            {"-tag", {1, 1}},
            {"-importTranslations", {0, 1}},
            {"-dryRun", {0, 0}},
            {"-verbose", {0, 0}},
        };
        for (int i = 1; i < count;)
        {
            const std::string word = words[i++];
            if (!IsSwitch(word))
            {
                _words[""].push_back(word);
                continue;
            }
            if (!switches.contains(word))
                throw ArgumentError("There is no such switch.", word);

            auto& own = _words[word];
            auto [fewest, most] = switches.at(word);
            for (; most > 0 && i < count && !IsSwitch(words[i]); --most, --fewest)
                own.emplace_back(words[i++]);
            if (fewest > 0)
                throw ArgumentError("The switch needs a word behind it.", word);
        }
        _beside = std::filesystem::absolute(words[0]).parent_path() / "data";
    }

    bool Has(const std::string& name) const { return _words.contains(name); }
    std::vector<std::string> All(const std::string& name) const
    {
        return Has(name) ? _words.at(name) : std::vector<std::string>();
    }

    std::optional<std::string> Word(const std::string& name, std::size_t index = 0) const
    {
        auto words = All(name);
        return index < words.size() ? std::optional(words[index]) : std::nullopt;
    }

    template <class T>
    T Number(const std::string& name, std::size_t index, T otherwise) const
    {
        auto word = Word(name, index);
        auto number = word ? TryParseInt<T>(*word) : otherwise;
        return number ? *number : throw ArgumentError(*word + " is no number that it takes.", name);
    }

    bool HasSwitches() const { return _words.size() > _words.count(""); }

    std::filesystem::path Source() const { return Word("").value_or("content"); }
    std::filesystem::path Build() const { return Word("", 1).value_or(_beside); }

private:
    static bool IsSwitch(std::string_view word) { return word.starts_with('-') && !TryParseInt<int>(word); }

    // the folders have no switch
    std::map<std::string, std::vector<std::string>> _words;
    std::string _beside;
};

// Only what players get stays in the build's folder: the packs lie in packs/ beside it, the step's memory in cache/.
class BuildForTheWeb final : public IContentFolder
{
public:
    explicit BuildForTheWeb(const std::filesystem::path& data)
        : _data(std::filesystem::absolute(data / "").parent_path())
    {
        // what a local build has left here
        for (auto [inside, beside] : Moved)
            std::filesystem::remove_all(_data / inside);
    }

    std::vector<std::string> List() const override
    {
        auto paths = PathsIn(_data, "");
        for (auto [inside, beside] : Moved)
            std::ranges::move(PathsIn(_data.parent_path() / beside, inside), std::back_inserter(paths));
        std::ranges::sort(paths);
        return paths;
    }

    std::string Read(const std::string& path) const override { return Beside().Read(PlaceOf(path)); }
    void Write(const std::string& path, std::string_view text) override { Beside().Write(PlaceOf(path), text); }
    void Delete(const std::string& path) override { Beside().Delete(PlaceOf(path)); }

private:
    static constexpr std::pair<std::string_view, std::string_view> Moved[] = {{PackWriter::PackFolder, "packs/"},
                                                                              {PackWriter::CacheFolder, "cache/"}};

    static std::vector<std::string> PathsIn(const std::filesystem::path& folder, std::string_view prefix)
    {
        auto paths = std::filesystem::exists(folder) ? DiskFolder(folder).List() : std::vector<std::string>();
        for (auto& path : paths)
            path.insert(0, prefix);
        return paths;
    }

    DiskFolder Beside() const { return DiskFolder(_data.parent_path()); }

    std::string PlaceOf(const std::string& path) const
    {
        for (auto [inside, beside] : Moved)
            if (path.starts_with(inside))
                return std::string(beside) + path.substr(inside.size());
        return _data.filename() / path;
    }

    std::filesystem::path _data;
};

const Lib::Localization::LocalizationConfig& LanguagesOf(AssetStore& store)
{
    auto* config = store.Load<Lib::Localization::LocalizationConfig>("LocalizationConfig");
    if (!config)
        throw FileNotFoundError("The content has no LocalizationConfig.");
    return *config;
}

std::map<std::string, std::string> ReadAll(const IContentFolder& folder)
{
    std::map<std::string, std::string> files;
    for (auto& path : folder.List())
        files[path] = folder.Read(path);
    return files;
}

void Print(const std::string& text) { std::fputs(text.c_str(), stdout); }

void PrintChoices(AssetStore& store)
{
    for (auto* language : LanguagesOf(store).LanguagesSettings)
        if (language->Language == SystemLanguage::English)
            Print(Mechanic::Battle::Impl::Shared::Configs::ListAuthorsChoices(*language, store));
}

void ExportTranslations(AssetStore& store, const std::filesystem::path& folder)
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

void Report(AssetStore& store, const Arguments& arguments)
{
    constexpr std::uint16_t UsualRolls = 1000;
    if (auto folder = arguments.Word("-exportTranslations"))
        ExportTranslations(store, *folder);
    if (arguments.Has("-buttonTypes"))
        App::Statistics::Client::ButtonTypeObject::CopyNames(store);
    if (arguments.Has("-choices"))
        PrintChoices(store);
    if (auto table = arguments.Word("-testDrop"))
        Print(TestDrop(store, *table, arguments.Number("-testDrop", 1, 0u),
                       arguments.Number<std::int32_t>("-testDrop", 2, UsualRolls)));
    if (auto competitor = arguments.Word("-showGraph"))
        Print(ShowGraph(store, *competitor, arguments.Word("-showGraph", 1).value_or(""),
                        arguments.Number("-showGraph", 2, 0)));
}

std::string Summary(const ContentBuild& result, int bakes)
{
    return fmt::format("content: {} files, {} bakes, {} faults\n", result.Files.Files().size(), bakes,
                       result.Faults.size());
}

// The linker's hash of the program is among its notes.
std::string ProgramId()
{
    std::string notes;
    auto add = [](dl_phdr_info* program, std::size_t, void* to) {
        for (auto& part : std::span(program->dlpi_phdr, program->dlpi_phnum))
            if (part.p_type == PT_NOTE)
                static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(program->dlpi_addr + part.p_vaddr),
                                                      part.p_memsz);
        return 1; // the libraries come after it
    };
    dl_iterate_phdr(add, &notes);
    return notes;
}

bool Build(const Arguments& arguments)
{
    Files::CreateFolder(arguments.Build());
    const FileLock turn(arguments.Build());

    // in memory, so that the record is of what this run has read
    MemoryFolder from(ReadAll(DiskFolder(arguments.Source())));
    DiskFolder shown(arguments.Word("-showMaps").value_or(""));
    const auto urls = arguments.All("-packsUrl");
    std::unique_ptr<IContentFolder> to = std::make_unique<DiskFolder>(arguments.Build());
    if (!urls.empty())
        to = std::make_unique<BuildForTheWeb>(arguments.Build());
    const BuildRecord record(from, ProgramId(), arguments.Build());
    if (auto words = arguments.HasSwitches() ? std::nullopt : record.Find())
    {
        Print(*words);
        return true;
    }
    record.Forget();

    App::Level::MapShow show{shown};
    auto result = RunContentStep(from, *to, arguments.Has("-showMaps") ? &show : nullptr, urls);
    std::ranges::move(CheckImportFolder(*result.Texts), std::back_inserter(result.Faults));
    Print(show.Summaries);

    for (auto& fault : result.Faults)
        std::fprintf(stderr, "%s\n", fault.c_str());
    Print(Summary(result, result.Bakes));
    if (!result.Faults.empty())
        return false;
    if (!result.HasWarnings && urls.empty())
        record.Keep(Summary(result, 0));
    Report(*result.Store, arguments);
    return true;
}

bool Import(const Arguments& arguments)
{
    RegisterAllImporters();
    const auto sheets = arguments.All("-sheet");
    const ImportCommand command{
        .Content = arguments.Source(),
        .Sheets = {sheets.begin(), sheets.end()},
        .Tag = arguments.Word("-tag").value_or(""),
        .IsDryRun = arguments.Has("-dryRun"),
        .IsVerbose = arguments.Has("-verbose"),
        .Print = [](auto& line) { Print(RenderColors(line, isatty(STDOUT_FILENO)) + "\n"); },
        .BeforeLoad = LoadFirstFiles,
        .FindFaults =
            [&](IContentFolder& content) {
                // the maps are taken from the build, which stays as it is
                Files::CreateFolder(arguments.Build());
                const DiskFolder built(arguments.Build());
                DraftFolder scratch(built);
                NodeTreeReader trees;
                return App::Level::BuildContentWithMaps(content, scratch,
                                                        {.Trees = &trees, .BeforeLoad = LoadFirstFiles})
                    .Faults;
            },
    };
    auto job = arguments.Word("-import");
    return job ? command.ImportJob(*job) : command.ImportTranslations(arguments.Word("-importTranslations"));
}

}

int main(int count, char** words)
try
{
    const Arguments arguments(count, words);
    RegisterAllTypes(Types());
    RegisterImportTypes(Types());
    InstallNodeSteps();
    const bool isImport = arguments.Has("-import") || arguments.Has("-importTranslations");
    return (isImport ? Import(arguments) : Build(arguments)) ? 0 : 1;
}
catch (const ImportError& error)
{
    std::fprintf(stderr, "content: %s\n", error.what());
    return 1;
}
catch (...)
{
    std::fprintf(stderr, "content: %s\n", DescribeError(std::current_exception()).c_str());
    return 2;
}
