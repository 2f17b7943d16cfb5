/*
 * Runs one transfer: the extractor's value goes through an AssignmentPathway to its address in the
 * config, and a failure is thrown on or logged, as Optional says.
 */
#include "tools/config_import/rows/transfer.h"

#include "engine/describe/type_builder.h"

namespace App::ConfigImport
{

void Transfer::PerformTransfer(ImportContext context, const std::string& file) const
{
    auto miss = [&]<class TError>(const TError& error) {
        if (!Optional)
            throw error;
        context.Log.MissedTransfers.push_back(Render());
        context.Log.Errors.push_back(std::is_same_v<TError, CellError> ? error.what()
                                                                       : ": " + std::string(error.what()));
    };

    try
    {
        if (!Extractor)
            throw ImportError("It has no extractor");
        // The context is this call's own copy, so the longer address doesn't reach the next
        // transfer: "Levels.[]" and "Attack" make "Levels.[].Attack" here only.
        context.Address = context.Address + TargetValueAddress;
        AssignmentPathway pathway(context);
        pathway.Import(Extractor->ExtractValue(context, pathway));
    }
    catch (const CellError& error)
    {
        // Kept apart so that it goes on as a CellError with its own message; other errors become
        // an ImportError that names file and transfer.
        miss(error);
    }
    catch (const Lib::Engine::Error& error)
    {
        miss(ImportError(Lib::Engine::Format("{0}, transfer {1}: {2}", file, Render(), error.what())));
    }
}

std::string Transfer::Render() const
{
    return (Extractor ? Extractor->RenderExports() : "???") + " => " + TargetValueAddress.Render("???");
}

void AExtractor::Describe(TypeBuilder<AExtractor>& type) { type.Define({}); }

void Transfer::Describe(TypeBuilder<Transfer>& type)
{
    type.Define({FIELD(Extractor), FIELD(TargetValueAddress), FIELD(Optional)});
}

}
