/*
 * Runs an import as one unit: the work changes assets in memory, the changes become texts, the
 * texts are checked as a draft over the content, and only then are they written. Jobs and
 * translations differ only in the work that they hand to Run, which may call it several times on
 * freshly loaded assets. A failure on the way becomes a printed message and the answer false. The
 * import folder can also be checked by itself, without running a job.
 */
#include "tools/config_import/import_command.h"

#include "config/ab/flag_config.h"
#include "core/basis/string_extension.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "tools/config_import/drops/csv_import_drop.h"
#include "tools/config_import/rows/csv_import.h"
#include "tools/config_import/saving/content_folders.h"
#include "tools/config_import/translation_import.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;

void RegisterImportTypes(TypeTable& types)
{
    types.Add<ICSVReaderProvider>();
    types.Add<CSVReader>();
    types.Add<CSVListReader>();

    RegisterExtractors(types);
    types.Add<AMapper>();
    types.Add<ASubmapper>();
    types.Add<Submapper>();
    types.Add<IndexedSubmapper>();
    types.Add<ConfigTypeMapper>();

    types.Add<IImportJob>();
    types.Add<CSVImport>();
    types.Add<ConfigMapper>();
    types.Add<CSVImportDrop>();
    types.Seal();
}

static std::vector<Sheet> SheetsOf(const SceneNode& job, const IContentFolder& content)
{
    std::vector<ICSVReaderProvider*> providers;
    job.FindComponents(providers);

    std::vector<Sheet> sheets;
    for (auto* provider : providers)
        std::ranges::move(provider->GetReaders(content), std::back_inserter(sheets));
    return sheets;
}

// It becomes a part of file names.
static void CheckTag(EditedAssets& assets, const std::string& tag)
{
    using Mechanic::FlagConfig;
    // The empty tag stands for the defaults and passes without any FlagConfig. Otherwise one
    // config with that flag is enough.
    bool isFlag = tag.empty();
    ContentInspection(assets.Store(), {}).ForEach<FlagConfig>([&](FlagConfig& config) {
        isFlag |= config.Flag() == tag;
    });
    if (!isFlag)
        throw ImportError(Format("expected the flag of a FlagConfig as the tag, found \"{0}\"", tag));
}

bool ImportCommand::ImportJob(const std::string& job) const
{
    return Run([&](ImportRun& run) {
        const auto address = std::string(ImportFolder) + job;
        // An address without a file leaves the node null, and so ends in the same error as a
        // blueprint that holds no job.
        auto* node = run.Assets.Store().Files().Find(address) ? run.Assets.Store().Load<SceneNode>(address) : nullptr;
        std::vector<IImportJob*> jobs;
        if (node)
            node->FindComponents(jobs);
        if (jobs.empty())
            throw ImportError("There is no job " + address + ".blueprint");

        // Sheets given to the command replace those of the job, whose providers then aren't asked.
        // The run's own list starts empty at each call, so a repeated call doesn't gather the
        // sheets twice.
        if (Sheets.empty())
            run.Sheets = SheetsOf(*node, run.Assets.Content());
        for (auto& path : Sheets)
            run.Sheets.push_back(Sheet::ReadFile(path));

        // A wrong tag of the command stops here, before the job changes any asset. Only the first
        // job found is imported.
        CheckTag(run.Assets, run.ABTag);
        jobs.front()->Import(run);
        // the job may have one of its own
        CheckTag(run.Assets, run.ABTag);
    });
}

bool ImportCommand::ImportTranslations(const std::optional<std::filesystem::path>& folder) const
{
    return Run([&](ImportRun& run) { ReadTranslations(run, folder); });
}

static std::string CountOf(std::size_t count, std::string_view thing)
{
    return Format("{0} {1}{2}", count, thing, count == 1 ? "" : "s");
}

// The work must be repeatable, as KeepInheritedValues calls it again on its own results. The try
// covers the whole body, so a failure to load is reported in the same way as one of the work.
bool ImportCommand::Run(const Work& work) const
try
{
    DiskFolder content(Content);
    EditedAssets assets(content, BeforeLoad);
    ImportRun run{assets, {}, Tag, Print, IsVerbose};
    work(run);

    auto texts = assets.MakeTexts();
    if (!texts.empty())
    {
        // This comes before Check because it may add files and replace texts, and the check has to
        // see what will be written.
        KeepInheritedValues(assets, work, texts);
        Check(assets, texts);
    }
    // A dry run has passed the same checks by now and prints the same counts; it only leaves out
    // the writing.
    if (!IsDryRun)
        WriteTogether(Content, texts);

    // Rows, issues and changed values are those of the first pass, since later passes count in
    // runs of their own. The number of files includes those that later passes added.
    Print(Format("{0}, {1} changed in {2}, {3}", CountOf(std::size_t(run.Rows), "row"),
                 CountOf(assets.CountChangedValues(), "value"), CountOf(texts.size(), "file"),
                 CountOf(std::size_t(run.Issues), "issue")));
    return true;
}
catch (const std::exception& error)
{
    Print(error.what());
    Print("Nothing was changed.");
    return false;
}

// A file that uses a changed one would follow it, though its own row says otherwise. So the work is done again on the
// new texts, until it changes nothing.
void ImportCommand::KeepInheritedValues(const EditedAssets& assets, const Work& work, Texts& texts) const
{
    // Say that B uses A, both have the value 5, and the rows ask for 7 in A and 5 in B. The first
    // pass changes only A, as B already has its 5. In the draft B follows to 7, so round 0 writes
    // 5 into B itself, and round 1 finds nothing more to change.
    constexpr int LongestChain = 8;
    for (int round = 0; round < LongestChain; ++round)
    {
        DraftFolder draft(assets.Content(), texts);
        EditedAssets reread(draft, BeforeLoad);
        assets.CheckAgainst(reread);

        // This run prints nothing, or the messages of the work would come again with each round.
        ImportRun again{reread, {}, Tag, [](auto&) {}};
        work(again);
        const auto more = reread.MakeTexts();
        if (more.empty())
            return;
        for (auto& [path, text] : more)
        {
            Print(path + " now states what it no longer shares with the file that it uses");
            texts[path] = text;
        }
    }
    // Reached when even the last of the eight rounds still had something to change.
    throw ImportError("The files don't come to rest: each import would change them again");
}

void ImportCommand::Check(const EditedAssets& assets, const Texts& texts) const
{
    DraftFolder draft(assets.Content(), texts);

    std::string report;
    for (auto& fault : FindFaults ? FindFaults(draft) : std::vector<std::string>())
    {
        // The part of a fault before its first colon is looked up as a path, to name in front what
        // wrote to that file. A fault without a colon is looked up whole.
        auto writers = assets.WritersOf(fault.substr(0, fault.find(':')));
        report += (report.empty() ? "" : "\n") + (writers.empty() ? fault : writers + ": " + fault);
    }
    if (!report.empty())
        throw ImportError(report);
}

std::vector<std::string> CheckImportFolder(IContentFolder& content)
{
    std::vector<std::string> faults;
    // Faults are collected instead of thrown, so one broken blueprint doesn't hide those of the
    // others.
    const FaultReceiver note = [&](const ContentFault& fault) { faults.push_back(fault.Text()); };
    NodeTreeReader trees;
    AssetStore store(content, ListWithImports(content, note), note);
    store.SetTreeReader(trees);

    for (auto& file : store.Files().Files())
    {
        auto* root = file.Address.starts_with(ImportFolder) ? store.Load<SceneNode>(file.Address) : nullptr;
        if (!root)
            continue;

        std::vector<AMapper*> mappers;
        root->FindComponentsBelow(mappers, true);
        for (auto* mapper : mappers)
            for (auto& transfer : mapper->Transfers)
                if (!transfer.Extractor || (mapper->CommonAddress + transfer.TargetValueAddress).IsEmpty())
                    faults.push_back(Format("{0}: transfer {1}: expected an extractor and an address", file.Path(),
                                            transfer.Render()));
        // The sheets are read only for the errors that this may raise; the result is dropped.
        try
        {
            SheetsOf(*root, content);
        }
        catch (const Error& error)
        {
            faults.push_back(file.Path() + ": " + error.what());
        }
    }
    return faults;
}

std::string RenderColors(std::string line, bool isTerminal)
{
    // Off a terminal each tag is replaced by the empty text, which removes it.
    auto code = [&](const char* text) { return isTerminal ? text : ""; };
    return Lib::Basis::ReplaceMulti(std::move(line), {{"<color=red>", code("\33[31m")},
                                                      {"<color=green>", code("\33[32m")},
                                                      {"<color=blue>", code("\33[34m")},
                                                      {"</color>", code("\33[0m")}});
}

}
