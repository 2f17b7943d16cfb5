/*
 * Collects the text of each exception that the engine logs during a part of a test, for the test
 * to compare. Start puts the recorder in place of the current log handler, LogException fills
 * Texts, and Stop puts the former handler back.
 */
#pragma once

#include "engine/base/engine_log.h"

#include <memory>
#include <string>
#include <vector>

namespace Lib::Engine::ECS::Tests
{

// Keeps the log's errors for as long as it lives.
class RecordedErrors final : public LogHandler
{
public:
    static std::shared_ptr<RecordedErrors> Start()
    {
        auto recorded = std::make_shared<RecordedErrors>();
        recorded->_before = EngineLog::SetHandler(recorded);
        return recorded;
    }
    void Stop() { EngineLog::SetHandler(std::move(_before)); }

    // Formatted messages are dropped, so Texts holds exceptions alone.
    void LogFormat(LogType, const ILogContext*, std::string_view, const std::vector<FormatArgument>&) override {}
    void LogException(const std::exception_ptr& error, const ILogContext* context) override
    {
        try
        {
            std::rethrow_exception(error);
        }
        catch (const std::exception& caught)
        {
            // With a context "Failing (test)" and the message "start" this gives "Failing (test):
            // start"; without a context, the message alone.
            Texts.push_back((context ? context->Text() + ": " : "") + caught.what());
        }
    }

    std::vector<std::string> Texts;

private:
    std::shared_ptr<LogHandler> _before;
};

}
