#include "core/logging/debug_logger_setup.h"

#include "core/basis/process_services.h"
#include "core/logging/log_handlers_list.h"
#include "core/logging/sentry_log_handler.h"
#include "core/logging/server_json_logger.h"
#include "core/logging/sized_log_file_handler.h"
#include "engine/base/process.h"

namespace Lib::Engine::Logging
{

void DebugLoggerSetup::SetupLogging()
{
    auto& services = Basis::ProcessServices::Instance();
    auto handlers = std::make_shared<LogHandlersList>();

    if (services.ShouldRunOnlyServer() && IsHeadless())
        handlers->AddHandler(std::make_shared<ServerJsonLogger>());
    else
        handlers->AddHandler(MakeConsoleLogHandler());

    handlers->AddHandler(std::make_shared<App::SentryIntegration::SentryLogHandler>());

    if (services.IsLogToFile())
        handlers->AddHandler(std::make_shared<SizedLogFileHandler>());
    if (services.ShouldRunClient() && services.MakeCrashlyticsLogHandler)
        handlers->AddHandler(services.MakeCrashlyticsLogHandler());

    handlers->SwapWithDefault();
}

}
