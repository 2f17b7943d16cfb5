#pragma once

#include "core/basis/debug_event.h"
#include "engine/base/engine_log.h"
#include "engine/base/guid.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace Lib::Basis
{

struct MetaServerCredentials
{
    std::string Address;
    std::uint32_t Port = 0;
};

// What the core library and the engine support ask of the application above them: its only door upwards. Whoever
// starts the process fills the record first; calling a function that nobody has set throws std::bad_function_call.
struct ProcessServices
{
    // One process can run client and battle server together: then the first is true and the second false.
    std::function<bool()> ShouldRunClient;
    std::function<bool()> ShouldRunOnlyServer;

    std::function<bool()> IsReleaseBuild;
    std::function<bool()> IsInEngineEditor;
    std::function<bool()> IsLogToFile;

    // where error reports go; none sends no reports
    std::function<std::optional<std::string>()> GetSentryUri;

    std::function<MetaServerCredentials()> GetMetaServerCredentials;

    // how many battles a developer's run starts by itself
    std::function<int()> GetBattleAutoStartAmount;

    std::function<Engine::Guid()> GetInstallGuid;

    // the handler that notes entries in crash reports
    std::function<std::shared_ptr<Engine::LogHandler>()> MakeCrashlyticsLogHandler;

    // Notes a step of the client's start in its telemetry; `flush` sends it at once. None while nobody collects them:
    // ask first.
    std::function<void(DebugEvent::ActionType action, const std::string& message, bool flush)> SendDebugEvent;

    // Tells the same telemetry that a login has got its token. None while nobody collects them: ask first.
    std::function<void()> ReportAuthorized;

    static ProcessServices& Instance();
};

}
