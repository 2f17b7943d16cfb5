#include "tools/config_import/rows/import_context.h"

#include "config/ab/ab_config.h"
#include "engine/describe/type_table.h"

namespace App::ConfigImport
{

using Lib::Engine::Format;

void ImportLog::Conclusion(ImportRun& run, const std::string& rowName, const SourceValues& values) const
{
    std::vector<std::string> unused;
    for (auto& entry : values.Entries)
        if (!entry.IsUsed)
            unused.push_back(entry.Key);

    int issues = 0;
    auto report = [&](std::string_view title, const std::vector<std::string>& names) {
        std::string list;
        for (auto& name : names)
            list += (list.empty() ? "" : ", ") + name;
        if (!names.empty())
            run.Print(Format("{0}: {1}{2}", rowName, title, list));
        issues += int(names.size());
    };
    report("<color=red>Unused data:</color> ", unused);
    report("<color=red>Missed optional data</color>: ", MissedSourceKeys);
    report("<color=red>Missed optional transfers</color>: ", MissedTransfers);

    if (!Errors.empty())
        run.Print("Missed transfers have reported the <color=blue>following reasons</color>:");
    std::ranges::for_each(Errors, run.Print);

    run.Log(issues == 0 ? "There were <color=green>no issues</color>."
                        : Format("There were <color=red>{0} issues</color>.", issues));
    run.Issues += issues;
}

Asset* FolderPathConfigId::GetExistingAsset(const ImportRun& run) const
{
    auto* asset = run.Assets.Store().Load<Asset>(ImportUtils::InContent(GetFolder() + Filename));
    return asset && Lib::Engine::TypeOf(*asset).Is(Type) ? asset : nullptr;
}

bool IsImportable(const ClassInfo& type) { return type.Is(Lib::Engine::TypeOf<Mechanic::IImportableConfig>()); }

}
