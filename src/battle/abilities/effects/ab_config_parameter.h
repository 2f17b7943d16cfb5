/*
 * Keeps a config inside an AB wrapper and hands out a plain TConfig*. The variant is picked at
 * each read, so a change of flags shows without a new write.
 */
#pragma once

#include "battle/abilities/nodegraph/parameter.h"
#include "config/ab/ab.h"

#include <string>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// A parameter that names a config and reads as its variant for the current A/B flags. Only TConfig* itself is taken and
// given, no base of it.
template <class TConfig>
class ABConfigParameter final : public Lib::NodeGraph::IParameter
{
public:
    const std::string& Name() const override { return _name; }
    const Lib::Engine::TypeInfo& GetValueType() const override { return *Lib::Engine::TypePointer<TConfig*>; }
    void Rename(std::string newName) override { _name = std::move(newName); }
    using IParameter::SetValue;
    // Takes the plain pointer that the other parameter gives and wraps it anew, so no AB wrapper
    // is passed between the two.
    void SetValue(const IParameter& other) override { _value = other.GetValue<TConfig*>(); }

    static void Describe(Lib::Engine::TypeBuilder<ABConfigParameter>& type)
    {
        // The name isn't a described field; it is set through Rename.
        type.template Define<IParameter>({
            FIELD(_value),
        });
    }

protected:
    void ReadValue(void* value, const Lib::Engine::TypeInfo& type) const override
    {
        // `value` is untyped, so this comparison must come before the cast. It compares the
        // addresses of the type infos: even a pointer to a base of TConfig is refused.
        if (&type != &GetValueType())
            Lib::NodeGraph::ThrowWrongGet(type, GetValueType());
        *static_cast<TConfig**>(value) = _value.Config();
    }
    void WriteValue(const void* value, const Lib::Engine::TypeInfo& type) override
    {
        if (&type != &GetValueType())
            Lib::NodeGraph::ThrowWrongSet(type, GetValueType());
        _value = *static_cast<TConfig* const*>(value);
    }

private:
    std::string _name;
    AB<TConfig> _value;
};

}
