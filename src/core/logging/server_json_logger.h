#pragma once

#include "engine/assets/json.h"
#include "engine/base/engine_log.h"

#include <mutex>
#include <string>

namespace Lib::Engine::Logging
{

// The log of a server without graphics: one JSON object per entry on standard output, for those who collect it.
class ServerJsonLogger final : public LogHandler
{
public:
    ServerJsonLogger();

    void LogFormat(LogType type, const ILogContext* context, std::string_view format,
                   const std::vector<FormatArgument>& arguments) override;
    void LogException(const std::exception_ptr& error, const ILogContext* context) override;

private:
    void Write(const JsonValue::Object& entry);

    // Collectors expect a carriage return, and that it follows the line end. The journal would take it for binary data.
    const std::string _lineEnd;
    std::mutex _lock;
};

}
