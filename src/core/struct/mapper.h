#pragma once

#include "engine/base/error.h"

#include <any>

namespace Lib::Struct
{

// One way of turning a TIn into a TOut.
template <class TIn, class TOut>
class IMapper
{
public:
    virtual ~IMapper() = default;
    virtual TOut Map(const TIn& input) = 0;
};

// Gives the T in a value of any type, and a default one for no value. Another type is a CastError.
template <class T>
class CastMapper : public IMapper<std::any, T>
{
public:
    T Map(const std::any& input) override
    {
        if (!input.has_value())
            return T();
        if (auto* value = std::any_cast<T>(&input))
            return *value;
        throw Engine::CastError("The value has another type.");
    }
};

template <class T>
class ShapelessMapper : public IMapper<T, std::any>
{
public:
    std::any Map(const T& input) override { return input; }
};

}
