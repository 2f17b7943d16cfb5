#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "config/ab/ab.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Takes a config. The default is read as its variant for the current A/B flags.
template <class TConfig>
class ABInputPort : public DataInputPort<TConfig*>
{
public:
    void Deserialize() override
    {
        DataInputPort<TConfig*>::Deserialize();
        InitAB();
    }

    // after a change of DefaultValue
    void InitAB() { _abDefaultValue = AB<TConfig>(this->DefaultValue); }

    static void Describe(Lib::Engine::TypeBuilder<ABInputPort>& type)
    {
        type.template Define<DataInputPort<TConfig*>>({});
    }

protected:
    TConfig* GetDefault() const override { return _abDefaultValue.Config(); }

private:
    AB<TConfig> _abDefaultValue;
};

}
