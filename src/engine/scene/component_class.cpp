/*
 * Gathers what a component class and its ancestors declare into one summary, makes components from
 * it and finds classes by name. Summaries are made at the first question and kept, so later
 * questions get the same object.
 */
#include "engine/scene/component_class.h"

#include "engine/base/error.h"
#include "engine/describe/type_table.h"
#include "engine/describe/values.h"
#include "engine/scene/transform.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

namespace Lib::Engine
{

static ComponentClass Summary(const ClassInfo& type)
{
    ComponentClass summary{.Class = &type, .IsTransform = type.Is(TypeOf<Transform>())};
    std::vector<const ClassInfo*> classes{&type};
    for (auto& ancestor : type.Ancestors)
        classes.push_back(ancestor.Class);

    // The class itself stands first in the list, so its own number goes before an inherited one.
    for (auto* part : classes)
        if (part->OrderNumber)
        {
            summary.OrderNumber = *part->OrderNumber;
            break;
        }
    // Without a break here: the last class in the list that asks for it wins, not the first.
    for (auto* part : classes)
        if (part->OnePerNode)
            summary.OnePerNode = part;

    // Turned round so that companions of ancestors come before the class's own. One that is named
    // twice keeps its first place.
    std::ranges::reverse(classes);
    for (auto* part : classes)
        for (auto* companion : part->Companions)
            if (std::ranges::find(summary.Companions, companion->Class) == summary.Companions.end())
                summary.Companions.push_back(companion->Class);
    return summary;
}

const ComponentClass& ComponentClassOf(const ClassInfo& type)
{
    // Never destroyed, so the references handed out hold until the process ends, also while other
    // statics are destroyed.
    static auto& classes = *new std::unordered_map<const ClassInfo*, std::unique_ptr<const ComponentClass>>;
    auto& known = classes[&type];
    if (!known)
        known = std::make_unique<const ComponentClass>(Summary(type));
    return *known;
}

std::unique_ptr<Component> ComponentClass::Make() const
{
    if (!Class->Is(TypeOf<Component>()))
        throw InvalidOperationError(Class->FullName + " is no component.");
    // Create gives the whole object, in which the Component part may lie further in. Cast finds
    // that part, and the static_cast from void is only right at that address.
    WholeObject made{Create(*Class), Class};
    return std::unique_ptr<Component>(static_cast<Component*>(Cast(made, TypeOf<Component>())));
}

const ClassInfo* FindComponentClass(std::string_view name)
{
    if (auto* type = Types().Find(name); type && type->Is(TypeOf<Component>()))
        return type;

    // A short name must be unique among components: the second match ends the search with nullptr.
    // A class that matches by both its names counts once.
    const ClassInfo* found = nullptr;
    for (auto* type : Types().All())
        if ((type->Name == name || (type->OtherName && type->OtherName == name)) && type->Is(TypeOf<Component>()))
            if (std::exchange(found, type))
                return nullptr;
    return found;
}

}
