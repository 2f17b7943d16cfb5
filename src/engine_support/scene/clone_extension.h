#pragma once

#include "engine/describe/values.h"

namespace Lib::Engine
{

// A copy of a value of a described type, inline objects included. Shared objects stay the same ones.
template <class T>
T DeepClone(const T& obj)
{
    T copy{};
    CopyValue(&copy, &obj, *TypePointer<T>);
    return copy;
}

}
