#pragma once

#include "core/logging/debug_logger.h"

#include <cstdint>

namespace Mechanic::Matching::Impl::Client
{

// How often the list of servers is asked for. Only a success starts the count anew.
class ServerListAttempts
{
public:
    static constexpr std::uint32_t SERVERS_ERROR_LIMIT = 3;

    void NoteSuccess() { _errorCount = 0; }

    bool HasGivenUp() const { return _errorCount >= SERVERS_ERROR_LIMIT; }

    // True when it is worth asking again; giving up is logged.
    bool NoteFailure()
    {
        if (++_errorCount < SERVERS_ERROR_LIMIT)
            return true;

        Lib::Engine::Logging::DebugLogger::LogError(
            Lib::Engine::Format("Failed to get list of servers from API after {0} attempts.", SERVERS_ERROR_LIMIT));
        return false;
    }

private:
    std::uint32_t _errorCount = 0;
};

}
