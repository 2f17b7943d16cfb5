#pragma once

#include <exception>
#include <string>

namespace Lib::Engine
{

// The message of any caught exception, without its kind and call stack; empty without one.
std::string MessageOf(const std::exception_ptr& error);

}
