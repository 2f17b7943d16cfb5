/*
 * Keeps one map from a route's class to the functions that find and call its screens;
 * RegisterRoute fills it and the view controller reads it.
 */
#include "ui/routing/register_route.h"

#include <unordered_map>

namespace Lib::Engine::UI::Routing
{

static auto& RouteViewTypes()
{
    // A local static is made at first use, so routes can be added however early registration runs.
    static std::unordered_map<const ClassInfo*, ViewTypeInfo> types;
    return types;
}

const ViewTypeInfo* ViewTypeInfo::Find(const ClassInfo* routeType)
{
    // A null class is looked up like any other and is not found, as Add takes a reference and so
    // stores no null key.
    const auto found = RouteViewTypes().find(routeType);
    return found == RouteViewTypes().end() ? nullptr : &found->second;
}

// A second Add for a class overwrites the first. Pointers given out by Find stay valid as more
// classes are added, since an unordered_map does not move its elements.
void ViewTypeInfo::Add(const ClassInfo& routeType, const ViewTypeInfo& info) { RouteViewTypes()[&routeType] = info; }

}
