#pragma once

#include "core/basis/debug_event.h"

#include <string>

namespace Lib::Engine::Assets::ResourceProviders
{

// Tells telemetry what becomes of downloads, and the log of their errors.
class ProviderStatLog
{
public:
    using Action = Basis::DebugEvent::ActionType;

    explicit constexpr ProviderStatLog(std::string_view tag) : _tag(tag) {}

    static void SendDebugEvent(Action action, const std::string& message, bool flush = false);
    void SendAndLogErrorEvent(const std::string& errorMessage) const;

private:
    std::string_view _tag;
};

}
