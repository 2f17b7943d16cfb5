#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/nodegraph/parameter.h"
#include "battle/abilities/nodegraph/type_extension.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Gives the value of a named parameter. That of the ability which started the chain of effects comes before the graph's
// own, so one ability can tune all graphs that it runs.
class ParameterNode final : public NodeConfig
{
public:
    // What depends on the type of the parameter, with the port that carries it.
    class IParameterImpl
    {
    public:
        virtual ~IParameterImpl() = default;
        virtual void OnEnable() = 0;
        virtual std::string_view ParameterName() const = 0;
        virtual void SetParameterName(std::string name) = 0;
        // none while no parameter is chosen
        virtual const Lib::Engine::TypeInfo* GetValueType() const = 0;

        static void Describe(Lib::Engine::TypeBuilder<IParameterImpl>& type);
    };

    // no parameter is chosen yet
    class PlaceholderParameterImpl final : public IParameterImpl
    {
    public:
        void OnEnable() override {}
        std::string_view ParameterName() const override { return {}; }
        void SetParameterName(std::string) override {}
        const Lib::Engine::TypeInfo* GetValueType() const override { return nullptr; }

        static void Describe(Lib::Engine::TypeBuilder<PlaceholderParameterImpl>& type);
    };

    template <class TValue>
    class ParameterImpl final : public IParameterImpl
    {
    public:
        DataOutputPort<TValue> Value;

        void OnEnable() override
        {
            Value.Bind([this](const EffectContext& context) {
                auto* parameter = FindParameter(context, _parameterName, *GetValueType());
                return parameter ? parameter->template GetValue<TValue>() : TValue{};
            });
        }
        std::string_view ParameterName() const override { return _parameterName; }
        void SetParameterName(std::string name) override { _parameterName = std::move(name); }
        const Lib::Engine::TypeInfo* GetValueType() const override { return Lib::Engine::TypePointer<TValue>; }

        static void Describe(Lib::Engine::TypeBuilder<ParameterImpl>& type)
        {
            type.Name(ImplName(*Lib::Engine::TypePointer<TValue>));
            type.template Define<IParameterImpl>({
                FIELD(Value),
                FIELD(_parameterName),
            });
        }

    private:
        std::string _parameterName;
    };

    // The parameter that an effect sees under this name. One of another type is logged and passed over, and so is it
    // when there is none.
    static const Lib::NodeGraph::IParameter* FindParameter(const EffectContext& context, std::string_view name,
                                                           const Lib::Engine::TypeInfo& type);

    std::string TypeName() const override;
    void OnEnable() override { _impl->OnEnable(); }

    const Lib::Engine::TypeInfo* GetValueType() const { return _impl->GetValueType(); }
    std::string_view GetParameterName() const { return _impl->ParameterName(); }

    // Chooses a parameter of the graph, or with a blank name none. Calls onTypeChanged before the node gets other
    // ports.
    void SetParameterName(const std::string& parameterName, const std::function<void()>& onTypeChanged = {});

    static void Describe(Lib::Engine::TypeBuilder<ParameterNode>& type);

private:
    // "ParameterImpl<float>"
    static std::string ImplName(const Lib::Engine::TypeInfo& valueType);
    void Replace(std::unique_ptr<IParameterImpl> impl);

    std::unique_ptr<IParameterImpl> _impl = std::make_unique<PlaceholderParameterImpl>();
};

}
