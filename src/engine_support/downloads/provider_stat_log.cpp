#include "engine_support/downloads/provider_stat_log.h"

#include "core/basis/process_services.h"
#include "core/logging/debug_logger.h"

namespace Lib::Engine::Assets::ResourceProviders
{

void ProviderStatLog::SendDebugEvent(Action action, const std::string& message, bool flush)
{
    if (auto& send = Basis::ProcessServices::Instance().SendDebugEvent)
        send(action, message, flush);
}

void ProviderStatLog::SendAndLogErrorEvent(const std::string& errorMessage) const
{
    SendDebugEvent(Action::Lodestores_BundleProviderError, errorMessage, true);
    Logging::DebugLogger::LogError(_tag, errorMessage);
}

}
