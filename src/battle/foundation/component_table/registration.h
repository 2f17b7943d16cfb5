#pragma once

#include "battle/foundation/replication/replicated_types.h"
#include "engine/describe/type_names.h"

#include <typeinfo>
#include <vector>

namespace Mechanic::Battle
{

// Registers types in the order of the calls, under their names without namespaces.
class ComponentRegistration
{
public:
    template <class... T>
    void Add()
    {
        (AddOne<T>(Lib::Engine::ECS::RegisterComponent<T>), ...);
    }

    // types whose data outlives their entity
    template <class... T>
    void AddCleanup()
    {
        (AddOne<T>(Lib::Engine::ECS::RegisterCleanupComponent<T>), ...);
    }

    // Instances of templates, lists among them. They are never replicated by themselves.
    template <class... T>
    void AddInstances()
    {
        (Lib::Engine::ECS::RegisterComponent<T>(NameOf(typeid(T))), ...);
    }

    std::vector<Lib::Engine::ECS::Serialization::ReplicatedType> Replicated;

private:
    static std::string NameOf(const std::type_info& type)
    {
        return Lib::Engine::ShortNameOf(Lib::Engine::FullNameOf(type));
    }

    template <class T>
    void AddOne(void (*registerType)(std::string_view name))
    {
        registerType(NameOf(typeid(T)));
        if constexpr (Lib::Engine::ECS::Serialization::ISerializableComponent<T>)
            Replicated.push_back(Lib::Engine::ECS::Serialization::ReplicatedType::Of<T>());
    }
};

void RegisterFoundationComponents(ComponentRegistration& types);
void RegisterFighterComponents(ComponentRegistration& types);
void RegisterStatusComponents(ComponentRegistration& types);
void RegisterObjectComponents(ComponentRegistration& types);
void RegisterServerComponents(ComponentRegistration& types);
void RegisterClientComponents(ComponentRegistration& types);

}
