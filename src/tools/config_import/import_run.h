#pragma once

#include "tools/config_import/saving/edited_assets.h"
#include "tools/config_import/sheets/sheet.h"

namespace App::ConfigImport
{

// What one job works with, and what it counts.
struct ImportRun
{
    EditedAssets& Assets;
    std::vector<Sheet> Sheets;

    // the A/B flag whose variants are written; empty for the defaults
    std::string ABTag;

    // Lines may have colour tags.
    std::function<void(const std::string& line)> Print;
    bool IsVerbose = false;

    int Rows = 0;
    int Issues = 0;

    // for who wants to follow each step
    void Log(const std::string& line) const
    {
        if (IsVerbose)
            Print(line);
    }
};

// The component that makes a blueprint of Import/ a job.
class IImportJob
{
public:
    virtual ~IImportJob() = default;

    // It only changes the loaded assets. A failure is an ImportError that names its place.
    virtual void Import(ImportRun& run) = 0;

    static void Describe(TypeBuilder<IImportJob>& type);
};

// Runs a step of that place, and puts the place in front of its failure.
void RunAt(const std::string& place, const std::function<void()>& step);

}
