#pragma once

#include "engine/base/engine_log.h"

namespace App::SentryIntegration
{

// Forwards errors, failed assertions and exceptions to the error-reporting service, from the main thread.
class SentryLogHandler final : public Lib::Engine::LogHandler
{
public:
    void LogFormat(Lib::Engine::LogType type, const Lib::Engine::ILogContext* context, std::string_view format,
                   const std::vector<Lib::Engine::FormatArgument>& arguments) override;
    void LogException(const std::exception_ptr& error, const Lib::Engine::ILogContext* context) override;
};

}
