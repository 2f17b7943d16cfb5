#include "net/battle/transport/skipped_message.h"

#include "core/logging/debug_logger.h"
#include "core/struct/map_exception.h"

namespace Lib::Net
{

namespace
{

// without its call stack: anybody can send rubbish
std::string MessageOf(const std::exception_ptr& error)
{
    try
    {
        std::rethrow_exception(error);
    }
    catch (const std::exception& known)
    {
        return known.what();
    }
    catch (...)
    {
        return "an unknown error";
    }
}

}

void LogSkippedMessage(std::string_view tag, const Struct::MapException& error)
{
    Engine::Logging::DebugLogger::LogError(tag,
                                           Engine::Format("Skipping message, because {0}", MessageOf(error.Inner())));
}

}
