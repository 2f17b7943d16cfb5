#include "net/meta/http/response_report.h"

#include "engine/assets/json.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/guid.h"
#include "engine/base/text.h"
#include "net/meta/http/http_request_dispatcher.h"

#include <algorithm>

namespace Lib::Net::Http
{

using namespace Engine;

static constexpr std::string_view Mask = "***";
static constexpr std::string_view SecretMembers[] = {"token", "socket_token", "device_guid", "social_guid",
                                                     "social_links"};

static void MaskSecrets(JsonValue& value)
{
    if (auto* elements = value.AsArray())
        std::ranges::for_each(*elements, MaskSecrets);
    if (auto* members = value.AsObject())
    {
        for (auto& member : *members)
        {
            if (std::ranges::count(SecretMembers, member.Name))
                member.Value = Mask;
            MaskSecrets(member.Value);
        }
    }
}

std::string WithoutSecrets(const std::string& body)
{
    try
    {
        auto json = ParseJson(body);
        MaskSecrets(json);
        return WriteJson(json, JsonLayout::Compact);
    }
    catch (const FormatError&)
    {
        // in damaged JSON nobody knows where a value ends
        auto first = body.npos;
        for (auto name : SecretMembers)
            first = std::min(first, body.find(name));
        return first == body.npos ? body : body.substr(0, first) + std::string(Mask);
    }
}

std::string WithoutIds(std::string_view address)
{
    std::string masked;
    for (auto part : Split(address, '/'))
        masked.append(masked.empty() ? "" : "/").append(Guid::TryParse(part) ? Mask : part);
    return masked;
}

std::string MakeResponseReport(const HttpRequest& request, const HttpResponse& response)
{
    auto report = Format("HTTP response for [{0}] {1}\nRequest Token: {2}\nApp Version: {3}",
                         HttpMethodName(request.Method), WithoutIds(request.Url),
                         FindHeader(request.Headers, HttpRequestDispatcher::HEADER_AUTH_TOKEN) ? Mask : "(none)",
                         FindHeader(request.Headers, HttpRequestDispatcher::HEADER_VERSION_TOKEN).value_or("(none)"));
    if (CarriesBody(request.Method))
        report += "\nRequest body:\n" + WithoutSecrets(request.Body);
    return report +
           Format("\nResponse Status: {0}\nResponse body:\n{1}", response.Status, WithoutSecrets(response.Body));
}

}
