/*
 * Swaps the engine's log handler for one that writes each entry into a list, and puts the former
 * one back at the end. Tests read the list through Lines.
 */
#pragma once

#include "engine/base/engine_log.h"
#include "engine/base/error.h"

#include <memory>
#include <string>
#include <vector>

// Takes over the engine's log for its lifetime and keeps the entries as lines: "Warning: text". Of an
// exception it keeps the message.
class RecordedLog
{
public:
    // The handler is declared before _before and so already exists when it is handed over here.
    RecordedLog() : _before(Lib::Engine::EngineLog::SetHandler(_handler)) {}
    // Nested logs must end in reverse order, or an older handler returns too early.
    ~RecordedLog() { Lib::Engine::EngineLog::SetHandler(_before); }
    RecordedLog(const RecordedLog&) = delete;
    RecordedLog& operator=(const RecordedLog&) = delete;

    const std::vector<std::string>& Lines() const { return _handler->Lines; }

private:
    struct Handler : Lib::Engine::LogHandler
    {
        void LogFormat(Lib::Engine::LogType type, const Lib::Engine::ILogContext*, std::string_view format,
                       const std::vector<Lib::Engine::FormatArgument>& arguments) override
        {
            Lines.push_back(std::string(LogTypeName(type)) + ": " + FormatList(format, arguments));
        }

        void LogException(const std::exception_ptr& error, const Lib::Engine::ILogContext* context) override
        {
            try
            {
                // Throwing it again is the way to reach the message behind an exception_ptr. With
                // a context the line reads "Exception: text in context".
                std::rethrow_exception(error);
            }
            catch (const std::exception& known)
            {
                Lines.push_back("Exception: " + std::string(known.what()) +
                                (context ? " in " + context->Text() : std::string()));
            }
        }

        std::vector<std::string> Lines;
    };

    std::shared_ptr<Handler> _handler = std::make_shared<Handler>();
    std::shared_ptr<Lib::Engine::LogHandler> _before;
};
