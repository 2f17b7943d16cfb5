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

static bool IsUnreserved(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
           std::string_view("-._~").contains(c);
}

std::string PercentEncoded(std::string_view value)
{
    constexpr std::string_view digits = "0123456789ABCDEF";

    // left as they are, these two would be steps in a path
    const bool isStep = value == "." || value == "..";

    std::string text;
    for (char c : value)
    {
        const auto byte = static_cast<unsigned char>(c);
        if (IsUnreserved(c) && !isStep)
            text += c;
        else
            text += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return text;
}

}
