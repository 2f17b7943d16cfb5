#pragma once

#include "engine/ecs/component_types.h"

#include <array>
#include <span>

namespace Lib::Struct
{

// Component types in a written order. They may be declared only, but must be registered before Types is asked.
template <class... T>
struct ComponentList
{
    // Calls visit.operator()<T>() for each type, as generic systems need it:
    //   ComponentRegistry<IMotion>::ForEach([&]<class T>() { world.Add<MotionSystem<T>>(); });
    template <class Visitor>
    static void ForEach(Visitor&& visit)
    {
        (visit.template operator()<T>(), ...);
    }

    static std::span<const Engine::ECS::ComponentType> ComponentTypes()
    {
        static const std::array<Engine::ECS::ComponentType, sizeof...(T)> types{Engine::ECS::ComponentTypeOf<T>()...};
        return types;
    }
};

// The component types that bear a mark. Components are plain data and derive from nothing, so one line beside the mark
// names them: plain types first, then instances of templates, both by name.
//   template <> struct ComponentRegistry<IMotion> : ComponentList<Dash, Jump> {};
template <class TInterface>
struct ComponentRegistry;

}
