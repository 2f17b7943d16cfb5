#pragma once

#include <string>

namespace Lib::Engine
{

struct ClassInfo;
struct TypeInfo;

}

namespace Lib::NodeGraph
{

// The type of a value as authors know it: "float", "float?" for one that can be missing, "EffectConfig" for a
// reference to one.
std::string PrettyName(const Engine::TypeInfo& type);

// Whether one of the classes is the other, or derives from it.
bool IsReallyAssignableFrom(const Engine::ClassInfo& type, const Engine::ClassInfo& otherType);

}
