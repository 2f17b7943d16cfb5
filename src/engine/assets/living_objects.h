#pragma once

#include <vector>

namespace Lib::Engine
{

class Object;

// For those who look for leaks.
std::vector<Object*> LivingObjects();

}
