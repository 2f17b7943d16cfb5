#pragma once

#include "core/struct/component_registry.h"
#include "engine/base/error.h"
#include "engine/base/format.h"

#include <concepts>
#include <map>
#include <typeindex>

namespace Lib::Struct
{

// Binds the component types of a mark to the configs they are made from. Each component T names its config as
// T::Config and has a constructor that takes it; no two may share one.
template <class TInterface, class TConfig>
struct ConfigurableComponentRegistry
{
    // `component` is the memory of a component, `config` of the class that it was found by
    using Constructor = void (*)(void* component, const TConfig& config);

    std::map<Engine::ECS::ComponentType, std::type_index> ComponentToConfigMapping;
    std::map<std::type_index, Constructor> ConstructorMapping;

    static const ConfigurableComponentRegistry& Instance()
    {
        static const ConfigurableComponentRegistry registry;
        return registry;
    }

private:
    ConfigurableComponentRegistry()
    {
        ComponentRegistry<TInterface>::ForEach([this]<class T>() {
            using Config = typename T::Config;
            static_assert(std::derived_from<Config, TConfig>);
            Constructor construct = [](void* component, const TConfig& config) {
                *static_cast<T*>(component) = T(static_cast<const Config&>(config));
            };
            auto type = Engine::ECS::ComponentTypeOf<T>();
            ComponentToConfigMapping.emplace(type, typeid(Config));
            if (!ConstructorMapping.emplace(typeid(Config), construct).second)
                throw Engine::ArgumentError(Engine::Format("{0} shares its config with another type", type.Name()));
        });
    }
};

}
