/*
 * Moves content loads through three queues: new, requested from the store, and complete but
 * waiting for payloads. Advance does this within a time limit and Finish without one; both end by
 * calling the receivers whose payloads are ready. ContentFileProvider feeds asset requests into
 * these queues, picks the wanted objects out of the loaded file and keeps the payload hold until
 * the location is released.
 */
#include "engine/assets/content_loads.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/key_parts.h"
#include "engine/assets/ref.h"
#include "engine/base/error.h"
#include "engine/loop/application.h"
#include "engine/loop/guard.h"

#include <algorithm>

namespace Lib::Engine
{

using Clock = std::chrono::steady_clock;

void ContentLoads::Add(std::string address, Receiver receiver)
{
    _new.push_back({std::move(address), std::move(receiver)});
}

void ContentLoads::Advance(Clock::duration limit)
{
    // Adding the largest duration to the present time would overflow, so "no limit" becomes the
    // largest time point.
    const auto end = limit == Clock::duration::max() ? Clock::time_point::max() : Clock::now() + limit;
    // Receivers called by HandOut may add further loads; these are taken up in the same call while
    // there is time.
    do
    {
        const bool isInTime = AdvanceFiles(end);
        HandOut(false);
        if (!isInTime)
            return HurryNextFrame();
    } while (!_new.empty());
}

void ContentLoads::Finish()
{
    // One pass only: what receivers add during this HandOut is not picked up by this call.
    AdvanceFiles(Clock::time_point::max());
    HandOut(true);
}

void ContentLoads::Drop()
{
    _new.clear();
    _requested.clear();
    _complete.clear();
}

float ContentLoads::Progress() const
{
    auto counts = _store.CountFiles();
    // Loads not yet requested count as waiting: 3 read, 1 waiting in the store and 2 new ones give
    // 3 / 6 = 0.5. With nothing waiting the result is 1, which also avoids 0 / 0.
    counts.Waiting += _new.size();
    return counts.Waiting == 0 ? 1 : static_cast<float>(counts.Read) / static_cast<float>(counts.Read + counts.Waiting);
}

std::unique_ptr<INodeTree> ContentLoads::TakeScene(std::string_view address) { return _store.TakeScene(address); }

bool ContentLoads::AdvanceFiles(Clock::time_point end)
{
    // First all of them, so that their steps run in the same order however long a frame may take.
    while (!_new.empty())
    {
        if (Clock::now() >= end)
            return false;
        _requested.push_back(std::move(_new.front()));
        _new.pop_front();
        Guard(nullptr, [&] { _store.Request(_requested.back().Address); });
    }
    if (_requested.empty())
        return true;
    // The requested loads go on as one batch: until the store reports that it is through, none of
    // them becomes complete.
    if (!_store.Advance(end == Clock::time_point::max() ? Clock::duration::max() : end - Clock::now()))
        return false;

    for (auto& load : std::exchange(_requested, {}))
    {
        // A load without a file or main object still moves on with a null File, so its receiver
        // learns of the failure.
        auto* file = _store.Find(load.Address);
        if (file && file->MainObject())
        {
            load.File = file;
            // a scene's nodes leave the store
            load.Payloads =
                _payloads.Hold(file->File.Kind == ContentKind::Scene ? file->References : std::vector{file});
        }
        _complete.push_back(std::move(load));
    }
    return true;
}

void ContentLoads::HandOut(bool isAwaited)
{
    _payloads.Advance(isAwaited);
    auto isReady = [&](const Load& load) { return _payloads.IsReady(load.Payloads); };
    // The stable partition keeps the order of requests among the ready and among the waiting. The
    // ready ones leave _complete before the first receiver runs, because a receiver may call back
    // into this object and change the queues.
    auto waiting = std::ranges::stable_partition(_complete, isReady);
    std::vector ready(std::make_move_iterator(_complete.begin()), std::make_move_iterator(waiting.begin()));
    _complete.erase(_complete.begin(), waiting.begin());
    for (auto& load : ready)
        Guard(nullptr, [&] { load.Receive(load.File, std::move(load.Payloads)); });
}

namespace
{

// An empty result means failure. One wanted object comes back as a Ref, several as a vector of
// pointers with the main object first.
std::any Find(const LoadedFile& file, const AssetLocation& location, const WantedObjects& wanted)
{
    auto fits = [&](const Object* object) { return object && TypeOf(*object).Is(*wanted.Class); };
    if (wanted.Form == WantedForm::One)
    {
        const auto parts = ExtractKeyAndSubKey(location.InternalId);
        auto* object = AssetStore::FindPart(file, parts ? parts->SubKey : "", *wanted.Class);
        return fits(object) ? std::any(Ref<Object>(object)) : std::any();
    }

    std::vector<Object*> objects{file.MainObject()};
    for (auto& nested : file.Nested)
        objects.push_back(nested.Object.get());
    std::erase_if(objects, [&](auto* object) { return !fits(object); });
    return objects.empty() ? std::any() : std::any(std::move(objects));
}

}

void ContentFileProvider::Provide(const ProvideHandle& handle)
{
    auto& location = handle.Location();
    // The receiver shares the holds instead of capturing the provider, so it can still run when
    // the provider is gone.
    _loads->Add(location.Address, [handle, holds = _holds](const LoadedFile* file, PayloadHold payloads) {
        auto& location = handle.Location();
        auto result = file ? Find(*file, location, handle.Wanted()) : std::any();
        if (!result.has_value())
        {
            handle.Complete(
                {}, false,
                std::make_exception_ptr(Error("Unable to load asset of type " + handle.Wanted().Class->Name +
                                              " from location " + location.InternalId + ".")));
            return;
        }
        // The key is the address of the location object, not its text, so Release must be given
        // the same object. The hold is stored before Complete, so that a Release during that call
        // finds it.
        holds->emplace(&location, std::move(payloads));
        ++HeldLoads;
        handle.Complete(std::move(result), true);
    });
    handle.SetProgress([loads = _loads] { return loads->Progress(); });
    // Waiting for one asset finishes the other pending loads too, since they share the queues.
    handle.SetWaitForCompletion([loads = _loads] {
        loads->Finish();
        return true;
    });
}

void ContentFileProvider::Release(const AssetLocation& location, const std::any&)
{
    // A failed load has no hold, so releasing it changes nothing. Of several loads of one
    // location, each release drops a single hold.
    if (auto hold = _holds->find(&location); hold != _holds->end())
        _holds->erase(hold), --HeldLoads;
}

}
