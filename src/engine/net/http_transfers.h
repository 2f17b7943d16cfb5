#pragma once

#include "engine/net/http_call.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace Lib::Engine
{

// The thread behind SendHttp, with its connections. It sleeps while nothing travels.
class HttpTransfers
{
public:
    // called on that thread, once for each transfer
    using Ended = std::function<void(std::uint64_t number, HttpResult result)>;

    explicit HttpTransfers(Ended ended);
    ~HttpTransfers();

    void Start(std::uint64_t number, HttpRequest request);

    // Does nothing for one that has ended.
    void Abort(std::uint64_t number);

    // Ends the thread at once, whatever is under way. Nothing is reported afterwards.
    void Stop();

private:
    class Worker;

    std::unique_ptr<Worker> _worker;
};

}
