#pragma once

#include "engine/loop/clock.h"

#include <cmath>
#include <functional>
#include <span>
#include <unordered_map>
#include <utility>

namespace Lib::Engine
{

// Updates each item once per period, spread over the period: of four items one is due every quarter.
template <class T>
class TimeSlicedUpdater
{
public:
    // Items that need no update are passed over; later they are due as if they had been updated last.
    TimeSlicedUpdater(float timeBetweenUpdates, std::function<void(const T&)> updateImpl,
                      std::function<bool(const T&)> needsUpdate)
        : _timeBetweenUpdates(timeBetweenUpdates),
          _updateImpl(std::move(updateImpl)),
          _needsUpdate(std::move(needsUpdate))
    {}

    // to be called in each frame
    void Update(std::span<const T> items)
    {
        const double now = Clock::Now();
        const double period = _timeBetweenUpdates;
        for (std::size_t i = 0; i < items.size(); ++i)
        {
            auto& item = items[i];
            if (!_needsUpdate(item))
                continue;

            // the first boundary of the item's phase after its last update
            double& last = _idToLastUpdateTime[item];
            const double phase = period * static_cast<double>(i) / static_cast<double>(items.size());
            if (now < phase + std::floor((last - phase) / period) * period + period)
                continue;
            _updateImpl(item);
            last = now;
        }
    }

private:
    float _timeBetweenUpdates;
    std::function<void(const T&)> _updateImpl;
    std::function<bool(const T&)> _needsUpdate;
    std::unordered_map<T, double> _idToLastUpdateTime; // never walked
};

}
