#include "engine/device/system_downloads.h"

#include <fmt/format.h>

#include <charconv>
#include <span>

namespace Lib::Engine
{

namespace
{

struct NamedNumber
{
    std::int32_t Number;
    std::string_view Name;
};

constexpr NamedNumber statuses[] = {{0, "Unknown"}, {1, "Pending"},    {2, "Running"},
                                    {4, "Paused"},  {8, "Successful"}, {16, "Failed"}};

constexpr NamedNumber pauses[] = {
    {1, "WaitingToRetry"}, {2, "WaitingForNetwork"}, {3, "QueuedForWifi"}, {4, "Unknown"}};

constexpr NamedNumber failures[] = {
    {300, "MultipleChoices"},
    {301, "MovedPermanently"},
    {302, "Found"},
    {303, "SeeOther"},
    {304, "NotModified"},
    {305, "UseProxy"},
    {307, "TemporaryRedirect"},
    {308, "PermanentRedirect"},
    {400, "BadRequest"},
    {401, "Unauthorized"},
    {402, "PaymentRequired"},
    {403, "Forbidden"},
    {404, "NotFound"},
    {405, "MethodNotAllowed"},
    {406, "NotAcceptable"},
    {407, "ProxyAuthenticationRequired"},
    {408, "RequestTimeout"},
    {409, "Conflict"},
    {410, "Gone"},
    {411, "LengthRequired"},
    {412, "PreconditionFailed"},
    {413, "RequestEntityTooLarge"},
    {414, "RequestUriTooLong"},
    {415, "UnsupportedMediaType"},
    {416, "RequestedRangeNotSatisfiable"},
    {417, "ExpectationFailed"},
    {421, "MisdirectedRequest"},
    {426, "UpgradeRequired"},
    {429, "TooManyRequests"},
    {451, "UnavailableForLegalReasons"},
    {500, "InternalServerError"},
    {501, "NotImplemented"},
    {502, "BadGateway"},
    {503, "ServiceUnavailable"},
    {504, "GatewayTimeout"},
    {505, "HttpVersionNotSupported"},
    {1000, "Unknown"},
    {1001, "FileError"},
    {1002, "UnhandledHttpCode"},
    {1004, "HttpDataError"},
    {1005, "TooManyRedirects"},
    {1006, "InsufficientSpace"},
    {1007, "DeviceNotFound"},
    {1008, "CannotResume"},
    {1009, "FileAlreadyExists"},
};

std::string NameOf(std::int32_t number, std::span<const NamedNumber> names)
{
    for (auto& named : names)
        if (named.Number == number)
            return std::string(named.Name);
    return std::to_string(number);
}

}

std::string SystemDownloadState::ReasonAsString() const
{
    if (Status == SystemDownloadStatus::Failed)
        return NameOf(Reason, failures);
    return Status == SystemDownloadStatus::Paused ? NameOf(Reason, pauses) : "";
}

std::string SystemDownloadState::ToString() const
{
    if (!IsValid)
        return "State(invalid)";
    return fmt::format("State({}, reason: {}, download: {} / {})", NameOf(static_cast<std::int32_t>(Status), statuses),
                       ReasonAsString(), DownloadedBytes, TotalBytes);
}

std::int64_t ISystemDownloads::ReadId(std::string_view text)
{
    std::int64_t id = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), id);
    return error == std::errc() && end == text.end() ? id : NoDownload;
}

std::shared_ptr<ISystemDownloads>& ISystemDownloads::Current()
{
    [[clang::no_destroy]] static std::shared_ptr<ISystemDownloads> current;
    return current;
}

}
