#pragma once

#include "engine/assets/load_operation.h"
#include "engine_support/downloads/side_file_request.h"

namespace Lib::Engine::Assets
{

struct LodestoresInternalHacks
{
    // a caller blocks until some load is done: all work is to be done at once
    static bool IsWaitingForCompletion() { return IsCallerWaiting(); }

    // False without a request and for one that still runs.
    static bool RequestHasErrors(const Utils::SideFileRequest* request, std::string& result)
    {
        result = request && request->IsDone() ? request->Failure() : "";
        return !result.empty();
    }
};

}
