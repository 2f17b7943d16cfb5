#include "engine/net/http_call.h"

#include "engine/loop/posted_work.h"
#include "engine/net/http_transfers.h"

#include <cstdlib>
#include <unordered_map>

namespace Lib::Engine
{
namespace
{

struct RunningCall
{
    Delegate<void(const HttpResult&)> Completed;
    bool IsAborted = false;
};

// Completions stay on the main thread; the other one knows calls by their numbers.
std::unordered_map<std::uint64_t, RunningCall>& Running()
{
    [[clang::no_destroy]] static std::unordered_map<std::uint64_t, RunningCall> calls;
    return calls;
}

void Complete(std::uint64_t number, const HttpResult& result)
{
    auto entry = Running().extract(number);
    auto& call = entry.mapped();

    // an answer may have been on its way to this thread when the call was aborted
    if (call.Completed)
        call.IsAborted ? call.Completed({.State = HttpRequestState::Aborted}) : call.Completed(result);
}

HttpTransfers& Transfers()
{
    // Objects that end with the process may still abort their calls. Only the thread must end before the libraries do.
    [[clang::no_destroy]] static HttpTransfers transfers([](std::uint64_t number, HttpResult result) {
        PostToMain([number, result = std::move(result)] { Complete(number, result); });
    });
    [[maybe_unused]] static const int isStoppedAtExit = std::atexit([] { transfers.Stop(); });
    return transfers;
}

}

std::string_view HttpRequestStateName(HttpRequestState state)
{
    constexpr std::string_view names[] = {"Finished", "Error", "Aborted", "ConnectionTimedOut", "TimedOut"};
    return names[static_cast<int>(state)];
}

HttpCall SendHttp(HttpRequest request, Delegate<void(const HttpResult&)> completed)
{
    static std::uint64_t lastNumber = 0;

    HttpCall call;
    call._number = ++lastNumber;
    Running()[call._number] = {std::move(completed)};
    Transfers().Start(call._number, std::move(request));
    return call;
}

void HttpCall::Abort() const
{
    auto call = Running().find(_number);
    if (call != Running().end() && !std::exchange(call->second.IsAborted, true))
        Transfers().Abort(_number);
}

bool HttpCall::IsRunning() const { return Running().contains(_number); }

}
