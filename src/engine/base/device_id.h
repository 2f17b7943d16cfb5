#pragma once

#include "engine/base/function_ref.h"
#include "engine/base/guid.h"

#include <string>

// What only this device knows: random, made once, and kept in files of the data folder that only their owner can read.

namespace Lib::Engine
{

// The text of that file. Where there is none, `make` gives it; processes that start together get the same one.
std::string DeviceSecret(const std::string& fileName, FunctionRef<std::string()> make);

// It is the login's secret. A damaged file is logged, set aside and replaced.
Guid DeviceUniqueId();

}
