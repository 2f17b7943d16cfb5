#pragma once

#include "engine/base/ordered_map.h"
#include "net/meta/protocol/http_request_base.h"

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

namespace Lib::Net::Http
{

// The canned answers that stand in for the meta server. They are read and patched once, when it is made.
class StaticHttpResponseProvider
{
public:
    static constexpr std::string_view EXT = ".json";
    static constexpr std::string_view ERROR_FILE = "ErrorResponse";

    struct Answer
    {
        std::int32_t StatusCode;
        std::string_view Body; // empty where the file is missing
    };

    // A file that its requests would have patched differently is an InvalidOperationError.
    explicit StaticHttpResponseProvider(const std::filesystem::path& basePath);

    // status 500 for a request without a file
    Answer GetResponseByRequest(const HttpRequestBase& request) const;

private:
    Engine::Map<const Engine::ClassInfo*, std::string> _typeToFileName;
    Engine::Map<std::string, std::string> _responseCache;
};

}
