#include "net/meta/login/app_version_checker.h"

#include "config/app_settings/build_values.h"
#include "core/basis/process_services.h"
#include "core/logging/debug_logger.h"
#include "net/meta/protocol/start_up_api.h"

namespace Lib::Net::Http
{

using namespace Engine;
using namespace Api::Protocol::Message::HttpCalls;
using namespace Api::Protocol::Message::HttpResponse;

static constexpr double RetrySeconds = 2;

AppVersionChecker::AppVersionChecker(std::shared_ptr<Api::IHttpClient> client)
    : _client(std::move(client)),
      _removeListener(_client->AddListener(*this))
{}

void AppVersionChecker::HandleServerEvent(const std::shared_ptr<const ServerResponseBase>& event)
{
    if (!dynamic_cast<const CheckVersionRequest*>(event->Request.get()))
        return;

    auto* accepted = dynamic_cast<const CheckVersionResponse*>(event.get());
    if (accepted && accepted->IsSuccess)
        return Confirm();
    if (auto* refused = dynamic_cast<const CheckVersionFailedResponse*>(event.get()); refused && refused->IsOldVersion)
        return OnOldVersionDetected.Raise();

    // the other failures were logged when they were read
    if (accepted || dynamic_cast<const UnauthorizedResponse*>(event.get()))
        Logging::DebugLogger::LogError(Format("{0} with non-success status received!", TypeOf(*event).FullName));
    _nextCheck.After(RetrySeconds, {this, &AppVersionChecker::Check});
}

void AppVersionChecker::Check()
{
    _client->Call(std::make_shared<CheckVersionRequest>(App::Settings::BuildValues::Version));
}

void AppVersionChecker::Confirm()
{
    if (auto& send = Basis::ProcessServices::Instance().SendDebugEvent)
        send(Basis::DebugEvent::ActionType::ReceivedVersionSuccessResponse, "", true);
    OnVersionConfirmed.Raise();
}

}
