#pragma once

#include <cmath>
#include <optional>
#include <vector>

namespace Mechanic::Battle::Impl::Client
{

// Values with their times, in the order of recording. Asking for a time forgets what lies before it. A client may run
// for days, so its times are no floats.
template <class T>
class InterpolationHistory
{
public:
    // for a history that nobody asks, or that has a stamp far ahead
    static constexpr std::size_t MOST_ENTRIES = 256;

    struct Models
    {
        T Before;
        T After;
        float Interpolation; // below 0 ahead of the first entry
    };

    // room for all frames until a state is shown
    InterpolationHistory() { _entries.reserve(16); }

    struct Entry
    {
        double Time;
        T Component;
    };

    std::size_t Count() const { return _entries.size(); }
    const Entry* Last() const { return _entries.empty() ? nullptr : &_entries.back(); }
    void Clear() { _entries.clear(); }

    void Record(const T& component, double time)
    {
        if (_entries.size() == MOST_ENTRIES)
            _entries.erase(_entries.begin());
        _entries.push_back({time, component});
    }

    // but for the newest of them
    void RemoveEntriesOlderThan(double time)
    {
        auto kept = _entries.begin();
        while (_entries.end() - kept >= 2 && time > kept[1].Time)
            ++kept;
        _entries.erase(_entries.begin(), kept);
    }

    // Behind the last entry it stands still. None when it is empty.
    std::optional<Models> GetModelsForTime(double time)
    {
        if (_entries.empty())
            return std::nullopt;

        RemoveEntriesOlderThan(time);
        const Entry& before = _entries[0];
        if (_entries.size() == 1)
            return Models{before.Component, before.Component, 0};

        const Entry& after = _entries[1];
        const auto interpolation = static_cast<float>((time - before.Time) / (after.Time - before.Time));
        return Models{before.Component, after.Component, std::isnan(interpolation) ? 0 : interpolation};
    }

private:
    std::vector<Entry> _entries;
};

}
