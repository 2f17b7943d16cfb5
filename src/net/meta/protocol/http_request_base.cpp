#include "net/meta/protocol/http_request_base.h"

namespace Lib::Net::Http
{

namespace
{

bool IsUnreserved(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
           std::string_view("-._~").contains(c);
}

}

void Describe(Engine::EnumBuilder<AuthorizationState>& values)
{
    values.Define({VALUE(Unregistered), VALUE(RegistrationInProgress), VALUE(RegistrationCompleted)});
}

void HttpRequestBase::Describe(Engine::TypeBuilder<HttpRequestBase>& type) { type.Define({}); }

std::string PathParameter(std::string_view value)
{
    constexpr std::string_view digits = "0123456789ABCDEF";

    // left as they are, these two would be steps in the path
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
