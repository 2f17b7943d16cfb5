#pragma once

#include "engine/describe/type_info.h"

#include <cstdint>
#include <cstring>

// Numbers in memory whose type is only known from its TypeInfo.

namespace Lib::Engine
{

template <class T>
T Load(const void* value)
{
    T number;
    std::memcpy(&number, value, sizeof number);
    return number;
}

template <class T>
void Store(void* value, T number)
{
    std::memcpy(value, &number, sizeof number);
}

// Also of enumerations. Large ones without a sign come out negative.
inline std::int64_t LoadInteger(const void* value, const TypeInfo& type)
{
    switch (type.Size)
    {
    case 1:
        return type.IsSigned ? Load<std::int8_t>(value) : Load<std::uint8_t>(value);
    case 2:
        return type.IsSigned ? Load<std::int16_t>(value) : Load<std::uint16_t>(value);
    case 4:
        return type.IsSigned ? std::int64_t{Load<std::int32_t>(value)} : std::int64_t{Load<std::uint32_t>(value)};
    default:
        return Load<std::int64_t>(value);
    }
}

// Writes the low bytes of a number that is known to fit.
inline void StoreInteger(void* value, const TypeInfo& type, std::uint64_t bits)
{
    switch (type.Size)
    {
    case 1:
        return Store(value, static_cast<std::uint8_t>(bits));
    case 2:
        return Store(value, static_cast<std::uint16_t>(bits));
    case 4:
        return Store(value, static_cast<std::uint32_t>(bits));
    default:
        return Store(value, bits);
    }
}

}
