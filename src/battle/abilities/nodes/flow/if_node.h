#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/data_ports.h"

#include <cstdint>
#include <memory>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Passes an action or a trigger on to one of two outputs.
class IfNode final : public NodeConfig
{
public:
    enum class ImplType : std::int32_t
    {
        Action = 0,
        Trigger = 1,
    };

    // What depends on the kind of signal, with the ports that carry it.
    class IfImpl
    {
    public:
        DataInputPort<bool> Flag;

        virtual ~IfImpl() = default;
        virtual void OnEnable() = 0;
        virtual ImplType Type() const = 0;

        static void Describe(Lib::Engine::TypeBuilder<IfImpl>& type);
    };

    class ActionIf final : public IfImpl
    {
    public:
        ActionInputPort Invoke;
        ActionOutputPort True;
        ActionOutputPort False;

        void OnEnable() override;
        ImplType Type() const override { return ImplType::Action; }

        static void Describe(Lib::Engine::TypeBuilder<ActionIf>& type);
    };

    class TriggerIf final : public IfImpl
    {
    public:
        TriggerInputPort Invoke;
        TriggerOutputPort True;
        TriggerOutputPort False;

        void OnEnable() override;
        ImplType Type() const override { return ImplType::Trigger; }

        static void Describe(Lib::Engine::TypeBuilder<TriggerIf>& type);
    };

    void OnEnable() override;

    ImplType GetIfNodeType() const { return _impl->Type(); }
    // Gives the node new ports, without edges.
    void SetIfNodeType(ImplType type);

    static void Describe(Lib::Engine::TypeBuilder<IfNode>& type);

private:
    std::unique_ptr<IfImpl> _impl = std::make_unique<ActionIf>();
};

}
