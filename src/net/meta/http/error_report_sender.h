#pragma once

#include "core/logging/error_report_client.h"
#include "engine/base/receiver.h"
#include "engine/net/http_call.h"

#include <cstddef>
#include <deque>

namespace App::SentryIntegration
{

// Posts error reports, one at a time and each once. It never logs, since that would be the next report: failures are
// noted on standard error.
//
// An endpoint "scheme://KEY@host/PROJECT" is the reporting service's; any other is posted to as it is.
class ErrorReportSender final : public Lib::Engine::Receiver
{
public:
    // beside the one in flight; more are dropped
    static constexpr std::size_t MostWaiting = 30;

    // Makes a new one the ErrorReportClient::Sender.
    static void Install();

    void Send(const ErrorReport& report);

private:
    void SendNext();
    void OnCompleted(const Lib::Engine::HttpResult& result);

    std::deque<Lib::Engine::HttpRequest> _waiting;
    Lib::Engine::HttpCall _inFlight;
};

}
