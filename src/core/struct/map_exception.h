#pragma once

#include "engine/base/error.h"

namespace Lib::Struct
{

// A received message could not be decoded; the inner error tells why.
class MapException : public Engine::ArgumentError
{
public:
    explicit MapException(std::exception_ptr inner) : ArgumentError("MapException", {}, std::move(inner)) {}
};

}
