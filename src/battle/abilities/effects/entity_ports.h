#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/system_environment.h"

#include <algorithm>
#include <array>
#include <span>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::Graph
{

struct ExposedComponents
{
    std::span<const Lib::Engine::TypeInfo* const> Types;
};

template <class... TComponents>
inline constexpr std::array<const Lib::Engine::TypeInfo*, sizeof...(TComponents)> ExposedTypes{
    Lib::Engine::TypePointer<TComponents>...};

// Says beside an entity output which components its entity is known to carry:
//     EntityOutputPort Self = Exposes<TransformComponent, CircleShapeData>;
template <class... TComponents>
inline constexpr ExposedComponents Exposes{ExposedTypes<TComponents...>};

class EntityOutputPort : public DataOutputPort<Entity>
{
public:
    EntityOutputPort() = default;
    EntityOutputPort(ExposedComponents components) : _exposed(components) {}

    template <class TComponent>
    bool IsExposed() const
    {
        return IsExposed(*Lib::Engine::TypePointer<TComponent>);
    }
    bool IsExposed(const Lib::Engine::TypeInfo& component) const
    {
        return std::ranges::find(_exposed.Types, &component) != _exposed.Types.end();
    }

    static void Describe(Lib::Engine::TypeBuilder<EntityOutputPort>& type);

private:
    ExposedComponents _exposed;
};

// The output that a component input without an edge reads: the nearest one that exposes the component, in the node that
// started the owner, the node that started that one, and so on. None if there is none.
EntityOutputPort* FindOutputOfStarters(NodeConfig& owner, const Lib::Engine::TypeInfo& component);

void LogNotExposed(const InputPort& input, const EntityOutputPort& output, const std::type_info& component);

// Takes an entity together with a copy of its component:
//
//     auto [target, transform] = Target.GetValue(context);
//
// If the entity is gone or lacks the component, it is the null entity with zeros.
template <class TComponent>
class ComponentInputPort : public DataInputPort<std::pair<Entity, TComponent>>
{
    using Base = DataInputPort<std::pair<Entity, TComponent>>;

public:
    EntityOutputPort* TryGetMatchingOutput() const
    {
        return FindOutputOfStarters(*this->Owner, *Lib::Engine::TypePointer<TComponent>);
    }
    bool HasMatchingOutput() const { return TryGetMatchingOutput() != nullptr; }

    bool CanConnect(const NodePort& other) const override
    {
        auto* entities = dynamic_cast<const EntityOutputPort*>(&other);
        return Base::CanConnect(other) || (entities && entities->template IsExposed<TComponent>());
    }

    void Connect(OutputPort& port) override
    {
        auto* entities = dynamic_cast<EntityOutputPort*>(&port);
        if (!entities)
            return Base::Connect(port);
        if (!entities->template IsExposed<TComponent>())
            LogNotExposed(*this, *entities, typeid(TComponent));
        this->_callback = [entities](const EffectContext& context) -> std::pair<Entity, TComponent> {
            auto entity = entities->GetValue(context);
            if (auto* component = context.EntityManager().Find<TComponent>(entity))
                return {entity, *component};
            return {};
        };
    }

    // Finds its source by itself. It has no edge then, and says that it is not connected.
    void OnEnable() override
    {
        if (this->_callback)
            return;
        if (auto* output = TryGetMatchingOutput())
            Connect(*output);
    }

    static void Describe(Lib::Engine::TypeBuilder<ComponentInputPort>& type) { type.template Define<Base>({}); }
};

}
