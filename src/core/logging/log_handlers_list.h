#pragma once

#include "engine/base/engine_log.h"

#include <memory>
#include <vector>

namespace Lib::Engine::Logging
{

// Passes every entry to its handlers, in the order in which they were added. One that fails is noted on standard
// error and keeps no entry from the others.
class LogHandlersList final : public LogHandler, public std::enable_shared_from_this<LogHandlersList>
{
public:
    // Only before the list is installed: other threads log without a lock.
    void AddHandler(std::shared_ptr<LogHandler> handler);

    // Installs this list as the handler of the program's log and returns the one before.
    std::shared_ptr<LogHandler> SwapWithDefault();

    void LogFormat(LogType type, const ILogContext* context, std::string_view format,
                   const std::vector<FormatArgument>& arguments) override;
    void LogException(const std::exception_ptr& error, const ILogContext* context) override;

private:
    template <class Entry>
    void PassOn(Entry entry);

    std::vector<std::shared_ptr<LogHandler>> _logHandlers;
};

}
