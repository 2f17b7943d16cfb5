#pragma once

#include "tools/config_import/import_run.h"

#include <filesystem>

namespace App::ConfigImport
{

// The jobs, mappers and all that they are made of. The game's types come first.
void RegisterImportTypes(Lib::Engine::TypeTable& types);

// Changes the authored content: all of a run, or nothing.
struct ImportCommand
{
    std::filesystem::path Content;

    // instead of those of the job
    std::vector<std::filesystem::path> Sheets{};
    std::string Tag{};
    bool IsDryRun = false;
    bool IsVerbose = false;

    std::function<void(const std::string& line)> Print{};
    std::function<void(Lib::Engine::AssetStore&)> BeforeLoad{};

    // Answers the faults of the content as it would be.
    std::function<std::vector<std::string>(Lib::Engine::IContentFolder& content)> FindFaults{};

    // Each prints what it changes or why it can't, and answers whether it has finished.
    bool ImportJob(const std::string& job) const;
    // Without a folder, that of each language.
    bool ImportTranslations(const std::optional<std::filesystem::path>& folder) const;

private:
    using Work = std::function<void(ImportRun& run)>;
    using Texts = std::map<std::string, std::string>;

    bool Run(const Work& work) const;
    void KeepInheritedValues(const EditedAssets& assets, const Work& work, Texts& texts) const;
    void Check(const EditedAssets& assets, const Texts& texts) const;
};

// The faults of the jobs and mappers, and of the paths of their sheets.
std::vector<std::string> CheckImportFolder(Lib::Engine::IContentFolder& content);

// For a terminal the colour tags become colours; else they go.
std::string RenderColors(std::string line, bool isTerminal);

}
