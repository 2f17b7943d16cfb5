/*
 * Brings the payloads of held files in one queue and frees them when no hold needs them. Hold
 * marks files and their references as used and queues the new ones, Advance works the queue off,
 * and once it is empty after a dropped hold, FreeUnused compares old and new use.
 */
#include "engine/assets/payload.h"

#include "engine/assets/asset_store.h"
#include "engine/base/process.h"
#include "engine/loop/guard.h"

#include <algorithm>

namespace Lib::Engine
{

struct PayloadHold::Files
{
    // Only raises a flag; the freeing waits for Advance. The flag is shared, so a hold may outlive
    // the Payloads.
    ~Files() { *WasDropped = true; }

    std::vector<const LoadedFile*> List;
    std::size_t NeedsBrought;
    std::shared_ptr<bool> WasDropped;
};

static std::vector<IPayload*> PayloadsOf(const LoadedFile& file)
{
    std::vector<IPayload*> payloads;
    file.VisitObjects([&](Object& object) {
        if (auto* payload = dynamic_cast<IPayload*>(&object))
            payloads.push_back(payload);
    });
    return payloads;
}

PayloadHold Payloads::Hold(std::vector<const LoadedFile*> files)
{
    PayloadHold hold;
    if (IsHeadless())
        return hold;
    for (auto* file : Use(files))
        for (auto* payload : PayloadsOf(*file))
        {
            payload->BeginPayload();
            _toBring.push_back(payload);
        }
    // With 5 brought and 3 queued, the hold is ready at 8. This includes payloads queued earlier
    // by others, which its files may share.
    hold._files = std::shared_ptr<const PayloadHold::Files>(
        new PayloadHold::Files{std::move(files), _brought + _toBring.size(), _wasDropped});
    _holds.push_back(hold._files);
    return hold;
}

bool Payloads::IsReady(const PayloadHold& hold) const { return !hold._files || _brought >= hold._files->NeedsBrought; }

std::vector<const LoadedFile*> Payloads::Use(std::vector<const LoadedFile*> files)
{
    std::vector<const LoadedFile*> added;
    while (!files.empty())
    {
        auto* file = files.back();
        files.pop_back();
        // Also ends the walk where files refer to each other in a circle.
        if (!_used.insert(file).second)
            continue;
        added.push_back(file);
        std::ranges::copy(file->References, std::back_inserter(files));
    }
    return added;
}

void Payloads::Advance(bool isAwaited)
{
    auto bring = [&](IPayload* payload) {
        bool isThere = true; // also when it fails: nobody shall wait for ever
        Guard(nullptr, [&] { isThere = payload->BringPayload(isAwaited); });
        return isThere;
    };
    // Stops at the first one that isn't finished, since the count stands for an unbroken row.
    while (!_toBring.empty() && bring(_toBring.front()))
    {
        _toBring.pop_front();
        ++_brought;
    }
    // what comes must be complete before it can go
    if (_toBring.empty() && std::exchange(*_wasDropped, false))
        FreeUnused();
}

void Payloads::FreeUnused()
{
    // Marks anew from the holds that are left. If A and B both refer to C, dropping A's hold frees
    // A but not C.
    auto before = std::exchange(_used, {});
    std::erase_if(_holds, [](auto& hold) { return hold.expired(); });
    for (auto& hold : _holds)
        Use(hold.lock()->List);

    std::vector<const LoadedFile*> unused;
    std::ranges::copy_if(before, std::back_inserter(unused), [&](auto* file) { return !_used.contains(file); });
    // The set has no fixed order; sorting by Id gives the freeing one.
    std::ranges::sort(unused, {}, [](auto* file) -> auto& { return file->File.Id; });
    for (auto* file : unused)
        for (auto* payload : PayloadsOf(*file))
            Guard(nullptr, [&] { payload->FreePayload(); });
}

}
