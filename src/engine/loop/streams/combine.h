/*
 * Builds streams out of a value or of other streams. Nothing happens until somebody connects: each
 * subscriber then gets a state object of its own, shared by the observers that are connected to
 * the sources. Values pass through that state to the subscriber, and a count of running sources
 * decides when it hears completion. Merge passes values on as they come, while CombineLatest
 * stores the last one of each source and sends them together. The counts and stored values have no
 * lock, so sources must deliver on one thread.
 */
#pragma once

#include "engine/loop/streams/stream.h"

#include <cstddef>
#include <memory>
#include <optional>
#include <tuple>
#include <utility>
#include <vector>

namespace Lib::Engine
{

// The value, then completion.
template <class T>
Stream<T> Just(T value)
{
    // The closure keeps the value, so every subscriber gets it anew. All is over when the call
    // returns, and there is no subscription left to end.
    return Stream<T>::Create([value = std::move(value)](std::shared_ptr<Observer<T>> next) {
        next->Push(value);
        next->Complete();
        return nullptr;
    });
}

// Subscribes to all streams, each with an observer that `observerFor(index)` gives.
template <class T, class ObserverFor>
std::shared_ptr<Disposable> ConnectAll(const std::vector<Stream<T>>& streams, ObserverFor observerFor)
{
    // The subscriptions are made in the order of the list, and a source may push inside Connect,
    // before the later ones are connected.
    return Connecting(std::make_shared<CompositeDisposable>(), [&](auto& subscriptions) {
        for (std::size_t i = 0; i < streams.size(); ++i)
            subscriptions.Add(streams[i].Connect(observerFor(i)));
    });
}

// -- merge: the values of all, complete when all are

template <class T>
class MergeObserver final : public Observer<T>
{
public:
    MergeObserver(std::shared_ptr<Observer<T>> next, std::size_t streams) : _next(std::move(next)), _running(streams) {}

    void Push(const T& value) override { _next->Push(value); }

    void Complete() override
    {
        // Each source must complete once at most, as it takes one off the count: with three
        // sources it goes 3, 2, 1, 0, and the third completion is passed on.
        if (--_running == 0)
            _next->Complete();
    }

private:
    std::shared_ptr<Observer<T>> _next;
    std::size_t _running;
};

template <class T>
Stream<T> Merge(std::vector<Stream<T>> streams)
{
    return Stream<T>::Create([streams = std::move(streams)](std::shared_ptr<Observer<T>> next) {
        // One observer serves all sources. `next` is copied here, not moved, because an empty list
        // still needs it below: with a count of 0 no source would ever bring the completion.
        auto merge = std::make_shared<MergeObserver<T>>(next, streams.size());
        if (streams.empty())
            next->Complete();
        return ConnectAll(streams, [&](std::size_t) { return merge; });
    });
}

template <class First, class... Rest>
auto Merge(const First& first, const Rest&... rest)
{
    using T = typename First::ValueType;
    // The first stream sets the value type; the others must convert to a stream of the same type.
    return Merge(std::vector<Stream<T>>{first, rest...});
}

// -- combine latest: silent until each stream has a value, then all latest ones at every value

template <class... Ts>
class Latest
{
public:
    // The state behind one subscriber of CombineLatest. The parts own it together, so it lives as
    // long as one of them is connected.
    explicit Latest(std::shared_ptr<Observer<std::tuple<Ts...>>> next) : _next(std::move(next)) {}

    template <std::size_t I>
    using Value = std::tuple_element_t<I, std::tuple<Ts...>>;

    // Hears the stream at that position.
    template <std::size_t I>
    class Part final : public Observer<Value<I>>
    {
    public:
        explicit Part(std::shared_ptr<Latest> latest) : _latest(std::move(latest)) {}

        void Push(const Value<I>& value) override
        {
            // Stored before the check for completeness, so the value that fills the last gap is
            // sent at once. An older value that was not yet sent is lost.
            std::get<I>(_latest->_values) = value;
            _latest->Push();
        }

        void Complete() override
        {
            // The value of a completed source stays in use for later combinations. A source that
            // completes without one keeps the whole silent, yet completion still comes when all
            // have ended.
            if (--_latest->_running == 0)
                _latest->_next->Complete();
        }

    private:
        std::shared_ptr<Latest> _latest;
    };

private:
    void Push()
    {
        // With two sources, 1 from the first sends nothing, 10 from the second sends (1, 10), then
        // 2 from the first sends (2, 10). The tuple is a copy, so a listener that causes a new
        // push does not change the one being delivered.
        std::apply(
            [&](const auto&... values) {
                if ((values.has_value() && ...))
                    _next->Push(std::tuple<Ts...>(*values...));
            },
            _values);
    }

    std::shared_ptr<Observer<std::tuple<Ts...>>> _next;
    std::tuple<std::optional<Ts>...> _values;
    std::size_t _running = sizeof...(Ts);
};

// At least two, so that a call with a single vector goes to the overload for lists.
template <class... Streams>
    requires(sizeof...(Streams) >= 2)
auto CombineLatest(const Streams&... streams)
{
    using Result = std::tuple<typename Streams::ValueType...>;
    return Stream<Result>::Create([sources = std::tuple<Stream<typename Streams::ValueType>...>(streams...)](
                                      std::shared_ptr<Observer<Result>> next) {
        using State = Latest<typename Streams::ValueType...>;
        auto latest = std::make_shared<State>(std::move(next));
        return Connecting(std::make_shared<CompositeDisposable>(), [&](auto& subscriptions) {
            // The index sequence gives each source the Part of its own position; the comma fold
            // connects them from left to right.
            [&]<std::size_t... I>(std::index_sequence<I...>) {
                (subscriptions.Add(
                     std::get<I>(sources).Connect(std::make_shared<typename State::template Part<I>>(latest))),
                 ...);
            }(std::index_sequence_for<Streams...>());
        });
    });
}

// The same rules as Latest for a number of sources known only at run time: the position is a
// member of Part, not a template argument.
template <class T>
class LatestOfList
{
public:
    LatestOfList(std::shared_ptr<Observer<std::vector<T>>> next, std::size_t streams)
        : _next(std::move(next)),
          _values(streams),
          _running(streams)
    {}

    class Part final : public Observer<T>
    {
    public:
        Part(std::shared_ptr<LatestOfList> latest, std::size_t index) : _latest(std::move(latest)), _index(index) {}

        void Push(const T& value) override
        {
            _latest->_values[_index] = value;
            _latest->Push();
        }

        void Complete() override
        {
            if (--_latest->_running == 0)
                _latest->_next->Complete();
        }

    private:
        std::shared_ptr<LatestOfList> _latest;
        std::size_t _index;
    };

private:
    void Push()
    {
        std::vector<T> values;
        values.reserve(_values.size());
        for (auto& value : _values)
        {
            // One source without a value is enough to send nothing.
            if (!value)
                return;
            values.push_back(*value);
        }
        _next->Push(values);
    }

    std::shared_ptr<Observer<std::vector<T>>> _next;
    std::vector<std::optional<T>> _values;
    std::size_t _running;
};

template <class T>
Stream<std::vector<T>> CombineLatest(std::vector<Stream<T>> streams)
{
    return Stream<std::vector<T>>::Create(
        [streams = std::move(streams)](std::shared_ptr<Observer<std::vector<T>>> next) {
            auto latest = std::make_shared<LatestOfList<T>>(next, streams.size());
            // Without sources the subscriber gets completion alone, not an empty list of values.
            if (streams.empty())
                next->Complete();
            return ConnectAll(streams, [&](std::size_t index) {
                return std::make_shared<typename LatestOfList<T>::Part>(latest, index);
            });
        });
}

}
