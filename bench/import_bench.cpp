// The bars of the sheet import, on a copy of the game's content.

#include "bench/bar.h"
#include "engine/base/files.h"
#include "engine/base/text.h"
#include "engine/scene/start_content.h"
#include "importers.h"
#include "register_all_types.h"
#include "tests/support/own_folders.h"
#include "tools/config_import/import_command.h"
#include "tools/config_import/import_utils.h"

using namespace App::ConfigImport;
using namespace Lib::Engine;
namespace fs = std::filesystem;

namespace
{

std::string TextOf(const std::vector<Row>& rows)
{
    std::string text;
    for (auto& row : rows)
        for (auto& cell : row)
            text += cell + (&cell == &row.back() ? '\n' : ';');
    return text;
}

class Bench
{
public:
    Bench()
    {
        fs::create_directories(_root);
        fs::copy("content", _root, fs::copy_options::recursive);
    }

    // Answers the files that it has written.
    std::vector<fs::path> Import(const std::string& job, const std::vector<Row>& rows = {})
    {
        ImportCommand command{.Content = _root, .Print = [](auto&) {}, .BeforeLoad = LoadFirstFiles};
        if (!rows.empty())
            Files::WriteWhole(command.Sheets.emplace_back(_folders.Root / "Sheet.csv"), TextOf(rows));

        const auto before = Stamps();
        if (!command.ImportJob(job))
            throw ImportError("The import of " + job + " has failed.");

        std::vector<fs::path> written;
        for (auto& [path, stamp] : Stamps())
            if (!before.contains(path) || before.at(path) != stamp)
                written.push_back(path);
        return written;
    }

    // Of a file against the game's own, which it becomes again. 0 if it got a member: then it didn't spell the number
    // out.
    std::size_t TakeDifferingLines(const fs::path& file)
    {
        const auto changed = Files::ReadText(file), original = Files::ReadText("content" / fs::relative(file, _root));
        const auto after = Split(changed, '\n'), before = Split(original, '\n');
        std::size_t count = std::max(after.size(), before.size()) - before.size();
        for (auto& line : before)
            count += std::ranges::count(after, line) < std::ranges::count(before, line) &&
                     &*std::ranges::find(before, line) == &line;
        Files::WriteWhole(file, original);
        return std::ranges::count(changed, ':') > std::ranges::count(original, ':') ? 0 : count;
    }

private:
    std::map<fs::path, fs::file_time_type> Stamps() const
    {
        std::map<fs::path, fs::file_time_type> stamps;
        for (auto& entry : fs::recursive_directory_iterator(_root))
            if (entry.is_regular_file())
                stamps[entry.path()] = entry.last_write_time();
        return stamps;
    }

    OwnFolders _folders;
    const fs::path _root = _folders.Root / "content";
};

std::vector<Row> RowsOf(const std::string& sheet)
{
    return Sheet::ReadFile("content/Import/Sheets/" + sheet + ".csv").Rows;
}

double SecondsFor(Bench& bench, std::size_t count)
{
    const auto levels = RowsOf("Levels");
    std::vector<Row> rows{levels.front()};
    for (std::size_t i = 0; i < count; ++i)
        rows.push_back(levels[1 + i % (levels.size() - 1)]);

    const double start = ProcessorSeconds();
    bench.Import("Balance", rows);
    return ProcessorSeconds() - start;
}

// Each column in turn, with all its numbers raised at once: a row may change one line.
double MostLinesForANumber(Bench& bench, const std::string& sheet)
{
    const auto rows = RowsOf(sheet);
    double most = 0;
    for (std::size_t column = 2; column < rows.front().size(); ++column)
    {
        if (rows.front()[column] == "level" && column == 2)
            continue;

        auto edited = rows;
        std::map<std::string, int> changesByName;
        for (auto& row : edited | std::views::drop(1))
            if (ImportUtils::IsFloat(row[column]) && ImportUtils::ReadFloat(row[column]) != 0)
                row[column] = ToText(ImportUtils::ReadFloat(row[column]) + 1), ++changesByName[row[1]];
        for (auto& file : bench.Import("Balance", edited))
            most = std::max(most, double(bench.TakeDifferingLines(file)) / std::max(1, changesByName[file.stem()]));
    }
    return most;
}

}

int main()
{
    RegisterAllTypes(Types());
    RegisterImportTypes(Types());
    RegisterAllImporters();

    Bench bench;
    bool holds =
        PrintBar("10,000 rows against 1,000", SecondsFor(bench, 10'000) / SecondsFor(bench, 1000), 12, "times");
    holds &= PrintBar("files written by runs that change nothing",
                      double(bench.Import("Balance").size() + bench.Import("Drops").size()), 0);
    for (std::string sheet : {"Levels", "Items", "Abilities", "Classes", "Monsters"})
        holds &= PrintBar(("lines that differ for a changed number of " + sheet).c_str(),
                          MostLinesForANumber(bench, sheet), 1);
    return holds ? 0 : 1;
}
