/*
 * Puts the place of a failed step in front of its message and throws it on as an ImportError. Only
 * the text of a CellError follows without a colon.
 */
#include "tools/config_import/import_run.h"

#include "engine/describe/type_builder.h"
#include "tools/config_import/sheets/source_values.h"

namespace App::ConfigImport
{

void IImportJob::Describe(TypeBuilder<IImportJob>& type) { type.Define({}); }

void RunAt(const std::string& place, const std::function<void()>& step)
try
{
    step();
}
catch (const CellError& error)
{
    throw ImportError(place + error.what());
}
catch (const Lib::Engine::Error& error)
{
    throw ImportError(place + ": " + error.what());
}

}
