#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What the HTTP client and the web server have in common.

namespace Lib::Engine
{

enum class HttpMethod
{
    Get,
    Head,
    Post,
    Put,
    Delete,
    Patch,
};

// as it travels: "GET"
std::string_view HttpMethodName(HttpMethod method);

inline bool CarriesBody(HttpMethod method)
{
    return method == HttpMethod::Post || method == HttpMethod::Put || method == HttpMethod::Patch;
}

struct HttpHeader
{
    std::string Name;
    std::string Value;

    bool operator==(const HttpHeader&) const = default;
};

using HttpHeaders = std::vector<HttpHeader>;

// The first value of that name, in any case.
std::optional<std::string_view> FindHeader(const HttpHeaders& headers, std::string_view name);

// A value as it may stand in a path or a query, whatever it holds.
std::string PercentEncoded(std::string_view value);

struct HttpResponse
{
    int Status = 200;
    HttpHeaders Headers{};
    std::string Body{};
};

}
