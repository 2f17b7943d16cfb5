#pragma once

#include "engine/describe/class_info.h"
#include "engine/scene/component.h"

#include <memory>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// What nodes need to know about a component's class, its base classes included.
struct ComponentClass
{
    const ClassInfo* Class = nullptr;
    int OrderNumber = 0;
    bool IsTransform = false;
    std::vector<const ClassInfo*> Companions = {}; // of bases first
    const ClassInfo* OnePerNode = nullptr;         // the highest class of which a node may have one

    // An InvalidOperationError for a class that is abstract or no component.
    std::unique_ptr<Component> Make() const;
};

const ComponentClass& ComponentClassOf(const ClassInfo& type);

// By its name, its full name or its other name. Classes that are no components don't count, so they may share a name
// with one. None when no class or more than one is called so.
const ClassInfo* FindComponentClass(std::string_view name);

}
