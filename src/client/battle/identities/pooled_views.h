#pragma once

#include "engine/base/receiver.h"
#include "engine_support/pooling/object_pool.h"

#include <memory_resource>
#include <unordered_map>

namespace Mechanic::Battle::Impl::Client
{

// What shows actors on the HUD, from pools: at most one for each identity.
template <class T>
class PooledViews final : public Lib::Engine::Receiver
{
public:
    // none also once it has been destroyed
    T* Find(std::uint32_t identity) const
    {
        const auto found = _views.find(identity);
        return found == _views.end() ? nullptr : found->second.Get();
    }

    // of all that there are, in no order that means anything
    template <class Action>
    void ForEach(Action action) const
    {
        for (auto& [identity, view] : _views)
            if (view)
                action(*view);
    }

    void Add(std::uint32_t identity, T& view) { _views[identity] = &view; }

    // to its pool, if there is one
    void Return(std::uint32_t identity)
    {
        if (auto* view = Find(identity))
            Lib::Engine::Pooling::ObjectPool::ReturnOrDestroy(view->Node());
        _views.erase(identity);
    }

    void ReturnAll()
    {
        while (!_views.empty())
            Return(_views.begin()->first);
    }

private:
    std::pmr::unsynchronized_pool_resource _memory; // so that coming and going costs none
    std::pmr::unordered_map<std::uint32_t, Lib::Engine::Ref<T>> _views{&_memory};
};

}
