#pragma once

#include <cstddef>
#include <deque>
#include <memory>
#include <unordered_set>
#include <vector>

namespace Lib::Engine
{

struct LoadedFile;

// What is large about an asset: pixels, samples, vertices. It is there while a load or a scene holds the asset or
// something that refers to it; the asset itself stays. Programs without graphics never ask for it.
class IPayload
{
public:
    virtual ~IPayload() = default;

    // It will be asked for: work on another thread may begin.
    virtual void BeginPayload() {}

    // Called until it answers true: all is there, or can't be had. The work may go on on another thread
    // meanwhile; a caller who waits wants it done inside the call.
    virtual bool BringPayload(bool isAwaited) = 0;

    virtual void FreePayload() = 0;
};

// Keeps the payloads of files and of all that they refer to, until the last copy is dropped.
class PayloadHold
{
public:
    PayloadHold() = default;

    bool operator==(const PayloadHold&) const = default;

private:
    friend class Payloads;

    struct Files;
    std::shared_ptr<const Files> _files;
};

class Payloads
{
public:
    // Of complete files. Begins to bring what isn't there yet.
    PayloadHold Hold(std::vector<const LoadedFile*> files);

    // True when all that this hold needs is there.
    bool IsReady(const PayloadHold& hold) const;

    // To be called in each frame. Frees what nobody holds any more.
    void Advance(bool isAwaited);

private:
    // Answers those that were not in use before.
    std::vector<const LoadedFile*> Use(std::vector<const LoadedFile*> files);
    void FreeUnused();

    std::unordered_set<const LoadedFile*> _used; // by a hold, or by another one of these
    std::vector<std::weak_ptr<const PayloadHold::Files>> _holds;
    std::shared_ptr<bool> _wasDropped = std::make_shared<bool>(false); // a hold, since the last look

    // Brought in order, so that a hold has only to know its last one.
    std::deque<IPayload*> _toBring;
    std::size_t _brought = 0;
};

}
