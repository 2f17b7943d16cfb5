#pragma once

#include "tools/config_import/import_run.h"

#include <filesystem>

namespace App::ConfigImport
{

// Reads back the files that went to the translators, one for each table. New keys are added; an empty cell, a missing
// row and a missing file change nothing.
void ReadTranslations(ImportRun& run, const std::optional<std::filesystem::path>& folder);

}
