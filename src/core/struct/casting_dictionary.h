#pragma once

#include "engine/base/checked.h"
#include "engine/base/ordered_map.h"
#include "engine/describe/type_names.h"

#include <memory>
#include <string>
#include <typeinfo>

namespace Lib::Struct
{

// One object per class, found by exactly that class and not by its bases.
template <class TBase>
class CastingDictionary
{
public:
    // replaces an earlier object of the same class
    void Put(std::shared_ptr<TBase> value)
    {
        const TBase& object = Engine::Deref(value);
        _data.Set(Engine::FullNameOf(typeid(object)), std::move(value));
    }

    // none without one
    template <class TDerived>
    TDerived* TryGet() const
    {
        auto* value = _data.Find(Engine::FullNameOf(typeid(TDerived)));
        return value ? static_cast<TDerived*>(value->get()) : nullptr;
    }

    auto begin() const { return _data.begin(); }
    auto end() const { return _data.end(); }

private:
    Engine::Map<std::string, std::shared_ptr<TBase>> _data;
};

}
