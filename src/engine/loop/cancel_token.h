#pragma once

#include "engine/base/error.h"

#include <atomic>
#include <memory>

namespace Lib::Engine
{

// Read by the work after its waits; a wait that got the token ends with a CancelledError at its next step.
// An empty token is never cancelled. Any thread may read it.
class CancelToken
{
public:
    CancelToken() = default;

    bool CanBeCancelled() const { return _isCancelled != nullptr; }
    bool IsCancelled() const { return _isCancelled && *_isCancelled; }

    void ThrowIfCancelled() const
    {
        if (IsCancelled())
            throw CancelledError();
    }

private:
    friend class CancelSource;
    std::shared_ptr<std::atomic<bool>> _isCancelled;
};

class CancelSource
{
public:
    CancelSource() { _token._isCancelled = std::make_shared<std::atomic<bool>>(false); }

    void Cancel() { *_token._isCancelled = true; }
    const CancelToken& Token() const { return _token; }

private:
    CancelToken _token;
};

}
