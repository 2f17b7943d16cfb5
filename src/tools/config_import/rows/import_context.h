#pragma once

#include "tools/config_import/import_run.h"
#include "tools/config_import/rows/target_value_address.h"
#include "tools/config_import/sheets/source_values.h"

namespace App::ConfigImport
{

// What went less than well with one row.
struct ImportLog
{
    std::vector<std::string> MissedSourceKeys{};
    std::vector<std::string> MissedTransfers{};
    std::vector<std::string> Errors{};

    // Prints the report behind the row's name, and counts its issues.
    void Conclusion(ImportRun& run, const std::string& rowName, const SourceValues& values) const;
};

// One row on its way into one config. A mapper below another gets a copy, with a longer address.
struct ImportContext
{
    ImportRun& Run;
    Asset& Target;
    ConfigImport::SourceValues& SourceValues;
    ImportLog& Log;

    TargetValueAddress Address{};

    // within an indexed submapper
    std::optional<std::int32_t> RawIndex{};
};

// Names a config by its class and a name that no other of the class has.
struct UniqueNameConfigId
{
    const ClassInfo& Type;
    std::string UniqueName;

    std::string Render() const { return Type.FullName + " " + UniqueName; }
    Asset* GetExistingAsset(const ImportRun& run) const { return run.Assets.FindContent(UniqueName, Type); }
};

// Names a config by its file.
struct FolderPathConfigId
{
    const ClassInfo& Type;
    std::string Subfolders; // "Assets/Preloaded/Config"
    std::string Filename;

    std::string GetFolder() const { return Subfolders.empty() ? "" : Subfolders + "/"; }
    std::string Render() const { return Type.FullName + " " + GetFolder() + " " + Filename; }
    Asset* GetExistingAsset(const ImportRun& run) const;
};

bool IsImportable(const ClassInfo& type);

}
