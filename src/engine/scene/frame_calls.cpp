/*
 * Keeps lists of enabled behaviours and calls their start, update and late update callbacks from
 * them. Add gives each enabling a new number and puts it in the lists it needs; the Run functions
 * skip entries whose number is out of date, so switching off needs no removal here. Updates wait
 * until RunStarts has started the behaviour, which happens once in its life. System events use no
 * list but search for the behaviours anew.
 */
#include "engine/scene/frame_calls.h"

#include "engine/loop/guard.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_search.h"

#include <algorithm>
#include <cstdint>

namespace Lib::Engine
{

// A behaviour as it was enabled once. When it went off since, this is void.
struct FrameCalls::Enabling
{
    Ref<SceneBehaviour> Behaviour;
    std::uint32_t Number;
    int OrderNumber;

    // none when it went off since
    SceneBehaviour* Get() const
    {
        // Example: enabled as 5, switched off, enabled again as 9. The entry with 5 is void and
        // the one with 9 counts, so the behaviour is not called twice in a pass.
        auto* behaviour = Behaviour.Get();
        return behaviour && behaviour->IsOn() && behaviour->_enabling == Number ? behaviour : nullptr;
    }
};

// The behaviours with one kind of frame callback.
class FrameCalls::CallList
{
public:
    void Add(const Enabling& enabling) { _added.push_back(enabling); }

    void Run(void (SceneBehaviour::*callback)(), bool SceneBehaviour::* hasCallback)
    {
        // Callbacks that enable others add to _added, so _entries does not change size during the
        // loop.
        TakeAdded();
        std::size_t kept = 0;
        for (auto& entry : _entries)
        {
            auto* behaviour = entry.Get();
            if (!behaviour)
                continue;
            if (behaviour->_hasStarted)
                Guard(behaviour, [&] { (behaviour->*callback)(); });
            // Read after the call, so a behaviour whose flag went false during it leaves the list
            // at once. Kept entries move forward over the dropped ones.
            if (behaviour->*hasCallback)
                _entries[kept++] = entry;
        }
        _entries.resize(kept);
    }

private:
    // Nearly all have the same order number and go to the end. Sorting them would allocate in each frame.
    void TakeAdded()
    {
        // It goes after those with an equal number: a new 0 among 0, 0, 5 gets index 2.
        for (auto& enabling : _added)
            _entries.insert(std::ranges::upper_bound(_entries, enabling.OrderNumber, {}, &Enabling::OrderNumber),
                            enabling);
        _added.clear();
    }

    std::vector<Enabling> _entries;
    std::vector<Enabling> _added;
};

std::vector<FrameCalls::Enabling> FrameCalls::_awaitingStart;
FrameCalls::CallList FrameCalls::_updates;
FrameCalls::CallList FrameCalls::_lateUpdates;

void FrameCalls::Add(SceneBehaviour& behaviour, int orderNumber)
{
    static std::uint32_t lastNumber = 0;
    behaviour._enabling = ++lastNumber;
    const Enabling enabling{&behaviour, lastNumber, orderNumber};
    if (!behaviour._hasStarted)
        _awaitingStart.push_back(enabling);
    if (behaviour._hasUpdate)
        _updates.Add(enabling);
    if (behaviour._hasLateUpdate)
        _lateUpdates.Add(enabling);
}

void FrameCalls::RunStarts()
{
    // the list may grow meanwhile
    for (std::size_t i = 0; i < _awaitingStart.size(); ++i)
        if (auto* behaviour = _awaitingStart[i].Get())
        {
            // Set first: if OnStarted switches the behaviour off and on, Add must not list it for
            // a second start.
            behaviour->_hasStarted = true;
            Guard(behaviour, [&] { behaviour->OnStarted(); });
        }
    _awaitingStart.clear();
}

void FrameCalls::RunUpdates() { _updates.Run(&SceneBehaviour::OnUpdate, &SceneBehaviour::_hasUpdate); }

void FrameCalls::RunLateUpdates() { _lateUpdates.Run(&SceneBehaviour::OnLateUpdate, &SceneBehaviour::_hasLateUpdate); }

template <class Call>
static void Send(const Call& call)
{
    // Gathered before the first call, because callbacks may add or switch behaviours; IsOn is
    // asked right before each call.
    std::vector<SceneBehaviour*> behaviours;
    FindAll(behaviours);
    for (auto* behaviour : behaviours)
        if (behaviour->IsOn())
            Guard(behaviour, [&] { call(*behaviour); });
}

void FrameCalls::SendPaused(bool isPaused)
{
    Send([&](SceneBehaviour& behaviour) { behaviour.OnPaused(isPaused); });
}

void FrameCalls::SendFocus(bool hasFocus)
{
    Send([&](SceneBehaviour& behaviour) { behaviour.OnFocusChanged(hasFocus); });
}

void FrameCalls::SendQuitting()
{
    Send([](SceneBehaviour& behaviour) { behaviour.OnQuitting(); });
}

}
