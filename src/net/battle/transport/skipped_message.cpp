/*
 * Writes one error line under the caller's tag, taking its text from the error inside the mapping
 * exception, not from the exception itself.
 */
#include "net/battle/transport/skipped_message.h"

#include "core/logging/debug_logger.h"
#include "core/struct/map_exception.h"
#include "engine/base/error_message.h"

namespace Lib::Net
{

void LogSkippedMessage(std::string_view tag, const Struct::MapException& error)
{
    // without the call stack: anybody can send rubbish
    Engine::Logging::DebugLogger::LogError(
        tag, Engine::Format("Skipping message, because {0}", Engine::MessageOf(error.Inner())));
}

}
