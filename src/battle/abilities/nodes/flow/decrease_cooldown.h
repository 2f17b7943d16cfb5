#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/data_ports.h"
#include "battle/foundation/components/status_components.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Lets fighters use their ultimate earlier.
class DecreaseCooldown final : public NodeConfig
{
public:
    using ChangeType = Component::Motion::Status::ValueChangeType;

    enum class TargetAbilities : std::int32_t
    {
        Ultimate = 1,
    };

    TriggerInputPort Invoke;
    // seconds, or a share of the ability's duration
    ChangeType ValueChangeType = ChangeType::Absolute;
    DataInputPort<float> Amount = 1;
    // the ultimate is all there is to choose
    TargetAbilities TargetAbility = TargetAbilities::Ultimate;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<DecreaseCooldown>& type);

private:
    void Decrease(const EffectContext& context, Entity target) const;
};
void Describe(Lib::Engine::EnumBuilder<DecreaseCooldown::TargetAbilities>& values);

}
