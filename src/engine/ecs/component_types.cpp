#include "engine/ecs/component_types.h"

#include "engine/base/error.h"
#include "engine/ecs/archetype.h"

#include <deque>
#include <typeinfo>
#include <unordered_map>

namespace Lib::Engine::ECS
{

namespace
{

struct Registry
{
    // its elements never move
    std::deque<Detail::ComponentTraits> Types{{.Name = "Disabled"}};
    std::unordered_map<std::type_index, ComponentType> Objects;
};

Registry& Types()
{
    static Registry registry;
    return registry;
}

}

const Detail::ComponentTraits& Detail::TraitsOf(ComponentType type) { return Types().Types[type.Id()]; }

void Detail::Register(std::uint16_t& id, ComponentTraits traits)
{
    auto& types = Types().Types;
    if (id != Unregistered)
    {
        if (types[id].Name != traits.Name || types[id].IsCleanup != traits.IsCleanup)
            throw InvalidOperationError("Component type " + types[id].Name + " is registered again as " + traits.Name +
                                        ".");
        return;
    }
    if (types.size() >= ComponentType::Capacity)
        throw InvalidOperationError("Too many component types: " + traits.Name + " finds no room.");

    id = static_cast<std::uint16_t>(types.size());
    if (traits.IsCleanup)
        CleanupTypes.Add(ComponentType(id));
    if (traits.Kind == ComponentKind::Buffer)
        BufferTypes.Add(ComponentType(id));
    if (traits.Kind == ComponentKind::Object)
        Types().Objects.emplace(traits.Class, ComponentType(id));
    types.push_back(std::move(traits));
}

void Detail::ThrowUnregistered(std::string_view function)
{
    auto start = function.find("T = ") + 4;
    auto name = function.substr(start, function.rfind(']') - start);
    throw InvalidOperationError("Component type " + std::string(name) + " is not registered.");
}

const std::string& ComponentType::Name() const { return Detail::TraitsOf(*this).Name; }
ComponentKind ComponentType::Kind() const { return Detail::TraitsOf(*this).Kind; }
int ComponentType::Size() const { return Detail::TraitsOf(*this).Size; }
bool ComponentType::IsCleanup() const { return Detail::TraitsOf(*this).IsCleanup; }

const ComponentType* FindObjectType(const Object& object)
{
    auto& objects = Types().Objects;
    auto found = objects.find(typeid(object));
    return found == objects.end() ? nullptr : &found->second;
}

}
