#pragma once

#include "engine/base/error.h"

namespace Lib::Engine
{

// The machine lacks something that the program needs. The message is one line for the person who started it, and all
// that a program prints before it ends with code 1.
class DeviceError : public Error
{
public:
    using Error::Error;
};

}
