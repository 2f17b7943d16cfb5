/*
 * Holds one process-wide table of component types, in which a type's id is its index. Registration
 * gives out the next id, stores name and traits under it, and enters the type in the sets of
 * cleanup, stored and buffer types, so that other code can test a whole archetype against them at
 * once. Later lookups index the table without a range check.
 */
#include "engine/ecs/component_types.h"

#include "engine/base/error.h"
#include "engine/ecs/archetype.h"

#include <deque>
#include <typeindex>
#include <unordered_map>

namespace Lib::Engine::ECS
{

namespace
{

struct RegisteredType
{
    std::string Name;
    Detail::ComponentTraits Traits;
};

struct Registry
{
    // its elements never move
    std::deque<RegisteredType> Types{{"Disabled", {}}};
    std::unordered_map<std::type_index, ComponentType> Objects;
};

Registry& Types()
{
    // Made at the first call, so a registration that runs during static initialisation finds it
    // ready.
    static Registry registry;
    return registry;
}

}

const Detail::ComponentTraits& Detail::TraitsOf(ComponentType type) { return Types().Types[type.Id()].Traits; }

void Detail::Register(std::uint16_t& id, std::string_view name, const ComponentTraits& traits)
{
    auto& types = Types().Types;
    if (id != Unregistered)
    {
        auto& known = types[id];
        if (known.Name != name || known.Traits.IsCleanup != traits.IsCleanup)
            throw InvalidOperationError("Component type " + known.Name + " is registered again as " +
                                        std::string(name) + ".");
        return;
    }
    // Ids run from 0 to 958; with 959 entries the table is full, and id 959 stays free for the
    // entity manager's Remnant.
    if (types.size() >= ComponentType::Capacity)
        throw InvalidOperationError("Too many component types: " + std::string(name) + " finds no room.");

    id = static_cast<std::uint16_t>(types.size());
    types.push_back({std::string(name), traits});
    ComponentType type(id);
    if (traits.IsCleanup)
        CleanupTypes.Add(type);
    if (traits.Kind != ComponentKind::Tag)
        StoredTypes.Add(type);
    if (traits.Kind == ComponentKind::Buffer)
        BufferTypes.Add(type);
    if (traits.Kind == ComponentKind::Object)
        Types().Objects.emplace(*traits.Class, type);
}

void Detail::ThrowUnregistered(std::string_view function)
{
    // The text ends like "[with T = Foo]" or "[T = Foo]"; the name is what lies between "T = " and
    // the last bracket, here Foo.
    auto start = function.find("T = ") + 4;
    auto name = function.substr(start, function.rfind(']') - start);
    throw InvalidOperationError("Component type " + std::string(name) + " is not registered.");
}

const std::string& ComponentType::Name() const { return Types().Types[_id].Name; }
ComponentKind ComponentType::Kind() const { return Detail::TraitsOf(*this).Kind; }
int ComponentType::Size() const { return Detail::TraitsOf(*this).Size; }

const ComponentType* FindObjectType(const Object& object)
{
    auto& objects = Types().Objects;
    auto found = objects.find(typeid(object));
    return found == objects.end() ? nullptr : &found->second;
}

}
