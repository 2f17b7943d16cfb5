#include "engine/net/http_message.h"

#include "engine/base/text.h"

namespace Lib::Engine
{

std::string_view HttpMethodName(HttpMethod method)
{
    constexpr std::string_view names[] = {"GET", "HEAD", "POST", "PUT", "DELETE", "PATCH"};
    return names[static_cast<int>(method)];
}

std::optional<std::string_view> FindHeader(const HttpHeaders& headers, std::string_view name)
{
    for (auto& header : headers)
        if (EqualsIgnoringCase(header.Name, name))
            return header.Value;
    return {};
}

}
