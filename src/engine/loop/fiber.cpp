/*
 * Runs routines that stretch over many frames. BeginFiber wraps a routine in a FiberState, whose
 * Start joins the host's list and runs the first part at once; later Advance checks the wait and
 * lets Run continue the innermost routine. However a fiber finishes, End takes it off its host and
 * destroys its frames. Until then it owns itself, so dropping a handle does not stop it.
 */
#include "engine/loop/fiber.h"

#include "engine/base/error.h"
#include "engine/base/process.h"
#include "engine/loop/guard.h"
#include "engine/loop/wait_list.h"

#include <cassert>

namespace Lib::Engine
{

Fiber& Fiber::operator=(Fiber&& other) noexcept
{
    // The frame held before goes to the other object and is destroyed along with that.
    std::swap(_promise, other._promise);
    return *this;
}

Fiber::~Fiber()
{
    // The frame of an outer routine holds the awaited Fiber, so destroying it destroys nested
    // frames too.
    if (_promise != nullptr)
        _promise->Frame.destroy();
}

bool Fiber::IsOfLambda() const { return _promise != nullptr && _promise->IsOfLambda; }

FiberState::FiberState(FiberHost& host, Fiber routine)
    : Waiter(fiberWaits),
      _routine(std::move(routine)),
      _host(&host),
      _innermost(_routine._promise->Frame)
{
    _routine._promise->State = this;
}

void FiberState::Start()
{
    // Works only on an object that a shared_ptr owns already, hence make_shared in BeginFiber.
    _self = shared_from_this();
    JoinEnd(_host->_fibers);
    _isRunning = true;
    Run();
}

void FiberState::Advance()
{
    // The condition is program code too: it may stop this fiber.
    _isRunning = true;
    if (IsWaitOver())
    {
        EndWait();
        Run();
        return;
    }
    _isRunning = false;
    if (_isStopped)
        End();
}

// Calls of nested routines and returns from them are turns of this loop, not calls on the stack.
void FiberState::Run()
{
    // Awaiting a routine makes it the innermost; its end puts the caller back. The outermost has
    // no caller, so its end leaves a null handle, and that ends the fiber.
    while (_innermost && !IsWaiting() && !_isStopped)
        _innermost.resume();
    _isRunning = false;
    if (!_innermost || _isStopped)
        End();
}

void FiberState::Stop()
{
    if (_hasEnded)
        return;
    _isStopped = true;
    // A running frame must not be destroyed, so a fiber that stops itself is only marked, and Run
    // or Advance ends it later.
    if (!_isRunning)
        End();
}

void FiberState::End()
{
    // Keeps this object alive to the end of the method, even if no handle is left. Locals are
    // destroyed in reverse order, so the routine's frames go before it.
    auto self = std::move(_self);
    // Set before the frames go, so a Stop() from the destructor of a local returns at once.
    _hasEnded = true;
    EndWait();
    Leave();

    // The host may end while the locals do.
    if (auto& failure = _routine._promise->Failure)
        LogEscapedError(failure, _host != nullptr ? _host->FiberContext() : nullptr);
    _host = nullptr;
    Fiber ended = std::move(_routine);
}

void FiberHost::StopFibers()
{
    // What starts meanwhile, in the destructor of a local, is none of these.
    Link stopping;
    stopping.TakeAll(_fibers);
    while (!stopping.IsAlone())
    {
        auto& fiber = static_cast<FiberState&>(*stopping.Next());
        // Cut off from the host before the stop, because a fiber that is running now ends only
        // later, when the host may be gone.
        fiber.Leave();
        fiber._host = nullptr;
        fiber.Stop();
    }
}

FiberHost& ProcessHost()
{
    static struct : FiberHost
    {
        bool CanRunFibers() const override { return true; }
    } host;
    return host;
}

void FiberHandle::Stop() const
{
    if (_fiber)
        _fiber->Stop();
}

bool FiberHandle::IsRunning() const { return _fiber && !_fiber->HasEnded(); }

FiberHandle BeginFiber(FiberHost& host, Fiber routine)
{
    assert(IsMainThread());
    if (!host.CanRunFibers())
    {
        EngineLog::Warning(host.FiberContext(), "A fiber was not started, because its host is inactive.");
        return {};
    }
    // A routine without waits has ended when Start returns; the handle is set all the same, but
    // IsRunning() is false.
    auto fiber = std::make_shared<FiberState>(host, std::move(routine));
    fiber->Start();
    return FiberHandle(fiber);
}

FiberHandle StartFiber(FiberHost& host, Fiber routine)
{
    // The overload for lambdas calls BeginFiber directly, with a routine that holds the lambda,
    // and so skips this check.
    if (routine.IsOfLambda())
        throw ArgumentError("Start the lambda itself, not the result of its call: its captures must outlive it.",
                            "routine");
    return BeginFiber(host, std::move(routine));
}

}
