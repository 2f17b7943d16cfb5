#pragma once

#include "engine/loop/streams/stream.h"
#include "meta/names.h"

#include <typeindex>
#include <unordered_map>

namespace App::Client::Meta
{

// What a stream of T carries: values, but of a family of classes pointers.
template <class T>
struct Observed
{
    using Type = T;
};

namespace States
{
struct SquadEvent;
}

template <>
struct Observed<States::SquadEvent>
{
    using Type = std::shared_ptr<const States::SquadEvent>;
};

template <class T>
using Observable = Lib::Engine::Stream<typename Observed<T>::Type>;

// Finds states and streams by the type of their values. They outlive it. A later one of a type replaces the earlier;
// asking for an unknown one is an ArgumentError.
class StatePropertyProvider
{
public:
    template <class T>
    StatePropertyProvider& AddStateProperty(const Mechanic::Meta::StateProperty<T>& property)
    {
        _properties[typeid(T)] = &property;
        return *this;
    }

    template <class T>
    StatePropertyProvider& AddObservable(const Observable<T>& observable)
    {
        _observables[typeid(T)] = &observable;
        return *this;
    }

    template <class T>
    const Mechanic::Meta::StateProperty<T>& GetProperty() const
    {
        return *static_cast<const Mechanic::Meta::StateProperty<T>*>(Find(_properties, typeid(T), "state property"));
    }

    template <class T>
    const Observable<T>& GetObservable() const
    {
        return *static_cast<const Observable<T>*>(Find(_observables, typeid(T), "observable"));
    }

private:
    using Entries = std::unordered_map<std::type_index, const void*>;

    static const void* Find(const Entries& entries, const std::type_info& type, std::string_view kind);

    Entries _properties;
    Entries _observables;
};

}
