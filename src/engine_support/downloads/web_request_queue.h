#pragma once

#include "engine/assets/resource_manager.h"

namespace Lib::Engine::Assets
{

// A request that waits for its turn, or has had it.
class WebRequestQueueOperation
{
public:
    WebRequestQueueOperation() = default;
    explicit WebRequestQueueOperation(std::shared_ptr<WaitingRequest> wrapped) : _wrapped(std::move(wrapped)) {}

    // none while it waits
    std::shared_ptr<IQueuedRequest> Result() const { return IsDone() ? _wrapped->Request : nullptr; }
    bool IsDone() const { return _wrapped && _wrapped->IsStarted; }

private:
    std::shared_ptr<WaitingRequest> _wrapped;
};

struct WebRequestQueue
{
    // Few requests for content run at a time: this one at once if its turn has come.
    static WebRequestQueueOperation QueueRequest(std::shared_ptr<IQueuedRequest> request)
    {
        return WebRequestQueueOperation(ResourceManager::Queue(std::move(request)));
    }
};

}
