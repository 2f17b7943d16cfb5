/*
 * Keeps released objects alive in a queue until the main thread empties it.
 */
#include "engine/base/release_later.h"

#include "engine/base/process.h"

#include <cassert>
#include <deque>

namespace Lib::Engine
{

static std::deque<std::shared_ptr<void>>& Released()
{
    static std::deque<std::shared_ptr<void>> released;
    return released;
}

void ReleaseLater(std::shared_ptr<void> object)
{
    assert(IsMainThread());
    if (object)
        Released().push_back(std::move(object));
}

void DestroyReleased()
{
    assert(IsMainThread());
    auto& released = Released();
    while (!released.empty())
    {
        // The object leaves the queue before it ends, so its destructor may call ReleaseLater; the
        // loop then reaches that object too.
        auto object = std::move(released.front());
        released.pop_front();
    }
}

}
