#pragma once

#include "battle/foundation/world/system_groups.h"
#include "engine/base/function_ref.h"

#include <string_view>

namespace Mechanic::Battle::Impl::Shared::Graph
{

class ACompositeEcsNode;
struct EffectContext;

}

// Let nodes fire when it is time, and finish them after the last shot.
namespace Mechanic::Battle::Impl::Shared::System
{

class DeactivationTimerSystem;
class EffectSystem;
class NodeLifecycleSystem;

class AEmitterSystem : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<EffectSystemGroup>().After<LifecycleSystem, NodeLifecycleSystem>().Before<DeactivationTimerSystem>();
    }

protected:
    // `kind` for messages
    explicit AEmitterSystem(std::string_view kind) : _kind(kind) {}

    void OnCreate() override;

    // Gives the emitter's node to `fire`, which answers whether that was the last shot.
    void FireNode(Entity emitter,
                  Lib::Engine::FunctionRef<bool(Graph::ACompositeEcsNode&, const Graph::EffectContext&)> fire);

    // A shot that fails ends alone. One that ends its own effect was the last: then the answer is false.
    bool Shoot(const Graph::EffectContext& context, Lib::Engine::FunctionRef<void()> shot);

    void LogUnexpected(std::string_view what) const;

private:
    const std::string_view _kind;
    EffectSystem* _effectSystem = nullptr;
};

class RepeaterNodeSystem final : public AEmitterSystem
{
public:
    RepeaterNodeSystem() : AEmitterSystem("Repeater") {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _repeaters;
};

class ConeSpreadEmitterSystem final : public AEmitterSystem
{
public:
    ConeSpreadEmitterSystem() : AEmitterSystem("ConeSpreadEmitter") {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _emitters;
};

}
