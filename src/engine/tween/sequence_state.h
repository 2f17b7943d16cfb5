#pragma once

#include "engine/base/delegate.h"
#include "engine/tween/tween_state.h"

#include <memory>
#include <vector>

namespace Lib::Engine
{

// Moves its parts by its own time, which its ease may bend.
class SequenceState final : public TweenState
{
public:
    SequenceState();

    std::int64_t Duration() const { return _duration; }
    std::int64_t LastStart() const { return _lastStart; }

    // After it has begun these are an InvalidOperationError, as is an endless part.
    void Add(std::int64_t start, std::shared_ptr<TweenState> part);
    void Add(std::int64_t start, Delegate<void()> callback);
    void AddInterval(std::int64_t duration);

    void Drop() override;

private:
    struct Item
    {
        std::int64_t Start;
        std::shared_ptr<TweenState> Part; // or
        Delegate<void()> Callback;
    };

    void Add(Item item);
    void Begin() override;
    void Apply(double fraction, bool isSilent) override;
    void KillParts() override;
    void MoveForward(std::int64_t from, std::int64_t to, bool isSilent);
    void MoveBack(std::int64_t from, std::int64_t to, bool isSilent);

    std::vector<Item> _items; // by start, then by order of adding
    std::int64_t _lastStart = 0;
    std::int64_t _place = -1;
};

}
