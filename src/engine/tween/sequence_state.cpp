#include "engine/tween/sequence_state.h"

#include "engine/base/numbers.h"
#include "engine/loop/guard.h"

#include <algorithm>
#include <utility>

namespace Lib::Engine
{

SequenceState::SequenceState() : TweenState(0) { Easing = Ease::Linear; }

void SequenceState::Add(Item item)
{
    if (HasBegun())
        throw InvalidOperationError("A sequence takes no more parts once it plays.");
    _lastStart = std::max<std::int64_t>(item.Start, 0);
    item.Start = _lastStart;
    _duration = std::max(_duration, item.Start + (item.Part ? item.Part->Total() : 0));
    _items.insert(std::ranges::upper_bound(_items, item.Start, {}, &Item::Start), std::move(item));
}

void SequenceState::Add(std::int64_t start, std::shared_ptr<TweenState> part)
{
    if (part->Loops < 0)
        throw InvalidOperationError("An endless tween cannot be a part of a sequence.");
    if (part->IsPart() || part.get() == this)
        throw InvalidOperationError("A tween can be a part of one other sequence only.");
    part->BecomePart();
    Add(Item{start, std::move(part), {}});
}

void SequenceState::Add(std::int64_t start, Delegate<void()> callback)
{
    Add(Item{start, nullptr, std::move(callback)});
}

void SequenceState::AddInterval(std::int64_t duration)
{
    _lastStart = _duration;
    _duration += duration;
}

void SequenceState::Begin()
{
    if (IsRelative)
        for (auto& item : _items)
            if (item.Part)
                item.Part->IsRelative = true;
}

void SequenceState::Apply(double fraction, bool isSilent)
{
    auto place = fraction < 0 ? -1 : RoundTo<std::int64_t>(Eased(fraction, Easing) * static_cast<double>(_duration));
    auto from = std::exchange(_place, place);
    if (place >= from)
        MoveForward(from, place, isSilent);
    else
        MoveBack(from, place, isSilent);
}

void SequenceState::MoveForward(std::int64_t from, std::int64_t to, bool isSilent)
{
    for (auto& [start, part, callback] : _items)
    {
        if (!IsAlive() || start > to)
            return;
        if (part)
        {
            // what has ended leaves its object to others
            auto time = std::min(to - start, part->Total());
            if (part->IsAlive() && part->Time() < time)
                part->Seek(time, isSilent);
        }
        else if (start > from && !isSilent)
            Guard(Target.Get(), callback);
    }
}

void SequenceState::MoveBack(std::int64_t from, std::int64_t to, bool isSilent)
{
    for (auto item = _items.rbegin(); item != _items.rend() && IsAlive(); ++item)
    {
        auto& [start, part, callback] = *item;
        if (part)
        {
            auto time = std::max<std::int64_t>(to - start, -1);
            if (part->IsAlive() && part->Time() > time)
                part->Seek(time, isSilent);
        }
        else if (start < from && start >= to && !isSilent)
            Guard(Target.Get(), callback);
    }
}

void SequenceState::KillParts()
{
    for (auto& item : _items)
        if (item.Part)
            item.Part->Kill(TweenEnd::AsItStands);
}

void SequenceState::Drop()
{
    TweenState::Drop();
    for (auto& item : _items)
        if (item.Part)
            item.Part->Drop();
}

}
