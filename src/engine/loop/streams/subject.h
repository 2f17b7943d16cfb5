#pragma once

#include "engine/loop/streams/stream.h"

#include <algorithm>
#include <cstddef>
#include <deque>
#include <limits>
#include <memory>
#include <utility>

namespace Lib::Engine
{

// A stream whose owner pushes the values. Copies are the same subject; a listener that captures one it
// listens to keeps it alive until the subscription ends.
template <class T>
class Subject : public Stream<T>
{
public:
    Subject() : Subject(std::make_shared<Hub<T>>()) {}

    void Push(const T& value) const { _hub->Push(value); }
    void Push() const
        requires std::same_as<T, Unit>
    {
        _hub->Push({});
    }

    // Ends all subscriptions, later ones at once. Nothing is heard after it.
    void Complete() const { _hub->Complete(); }

private:
    explicit Subject(std::shared_ptr<Hub<T>> hub)
        : Stream<T>(
              Stream<T>::Create([hub](std::shared_ptr<Observer<T>> next) { return hub->Connect(std::move(next)); })),
          _hub(std::move(hub))
    {}

    std::shared_ptr<Hub<T>> _hub;
};

// Gives each new subscriber the last `count` values, inside Subscribe.
template <class T>
class ReplaySubject : public Stream<T>
{
public:
    static constexpr std::size_t All = std::numeric_limits<std::size_t>::max();

    explicit ReplaySubject(std::size_t count = All) : ReplaySubject(std::make_shared<State>(count)) {}

    void Push(const T& value) const { _state->Push(value); }
    void Complete() const { _state->Complete(); }

private:
    class State : public Hub<T>
    {
    public:
        explicit State(std::size_t count) : _count(count) {}

        void Push(const T& value)
        {
            if (this->IsComplete())
                return;
            _kept.push_back(value);
            if (_kept.size() > _count)
            {
                _kept.pop_front();
                ++_first;
            }
            Hub<T>::Push(value);
        }

        std::shared_ptr<Disposable> Connect(std::shared_ptr<Observer<T>> next)
        {
            // values pushed meanwhile are in their turn
            for (auto number = _first; number < _first + _kept.size(); ++number)
            {
                T value = _kept[number - _first];
                next->Push(value);
                number = std::max(number, _first);
            }
            return Hub<T>::Connect(std::move(next));
        }

    private:
        std::size_t _count;
        std::deque<T> _kept;
        std::size_t _first = 0; // how many were dropped before the first kept one
    };

    explicit ReplaySubject(std::shared_ptr<State> state)
        : Stream<T>(Stream<T>::Create(
              [state](std::shared_ptr<Observer<T>> next) { return state->Connect(std::move(next)); })),
          _state(std::move(state))
    {}

    std::shared_ptr<State> _state;
};

}
