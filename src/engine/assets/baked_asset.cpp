#include "engine/assets/baked_asset.h"

#include "engine/assets/bakery.h"
#include "engine/assets/payload_files.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/base/error_message.h"
#include "engine/base/process.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/posted_work.h"

#include <atomic>
#include <future>

namespace Lib::Engine
{

namespace
{

std::chrono::steady_clock::duration& SpentInThisFrame()
{
    static std::int64_t frame = -1;
    static std::chrono::steady_clock::duration spent;
    if (std::exchange(frame, Clock::FrameNumber()) != Clock::FrameNumber())
        spent = {};
    return spent;
}

}

// Done by whoever comes first: a worker, or the main thread when it waits.
class BakedAsset::Reading
{
public:
    Reading(std::string path, Decoder decode)
        : _work([path = std::move(path), decode = std::move(decode)] { return decode(ReadPayload(path)); }),
          _result(_work.get_future())
    {}

    void Run()
    {
        if (!_isBegun.exchange(true))
            _work();
    }

    bool IsDone() const { return _result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }

    std::any Result()
    {
        Run();
        return _result.get();
    }

private:
    std::packaged_task<std::any()> _work;
    std::future<std::any> _result;
    std::atomic<bool> _isBegun = false;
};

void BakedAsset::BeginPayload()
{
    if (_isSettled || _reading || Payload.empty() || IsHeadless())
        return;
    _reading = std::make_shared<Reading>(Payload, PayloadDecoder());
    RunOnWorker([wanted = std::weak_ptr(_reading)] {
        if (auto reading = wanted.lock())
            reading->Run();
    }).Forget();
}

bool BakedAsset::BringPayload(bool isAwaited)
{
    BeginPayload();
    if (!_reading)
        return true;
    if (isAwaited || IsAlwaysAwaited)
    {
        Take();
        return true;
    }
    if (!_reading->IsDone())
        return false;
    if (SpentInThisFrame() >= TimePerFrame)
    {
        HurryNextFrame();
        return false;
    }

    const auto start = std::chrono::steady_clock::now();
    Take();
    SpentInThisFrame() += std::chrono::steady_clock::now() - start;
    return true;
}

void BakedAsset::Take()
{
    _isSettled = true;
    std::exception_ptr failure;
    try
    {
        TakePayload(std::exchange(_reading, {})->Result());
    }
    catch (const FileNotFoundError&)
    {
        // else the next one who needs it tries again
        if (!IsDrawingBakes())
            failure = std::current_exception();
    }
    catch (...)
    {
        failure = std::current_exception();
    }

    _hasFailed = failure != nullptr;
    if (_hasFailed)
        EngineLog::Error("The payload {0} is missing or damaged: {1}", Payload, MessageOf(failure));
}

void BakedAsset::FreePayload()
{
    // what failed once is not tried and reported again
    if (_hasFailed)
        return;
    _reading.reset();
    if (std::exchange(_isSettled, false))
        DropPayload();
}

void BakedAsset::Describe(TypeBuilder<BakedAsset>& type) { type.Define<Asset>({FIELD(Payload)}); }

}
