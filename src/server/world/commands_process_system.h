#pragma once

#include "battle/foundation/components/commands.h"
#include "battle/foundation/world/system_groups.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"

#include <cstdint>
#include <optional>

namespace Mechanic::Battle::Impl::Shared::System
{

// Lets fighters do what their players want, one record of input at a time. It does nothing by itself; its place in the
// tick lets input come before everything that follows from it.
class CommandsProcessSystem final : public ECS::System
{
public:
    using CommandsSnapshot = Component::Commands::CommandsSnapshot;
    using AbilityActionEnum = Mechanic::Inventory::Model::AbilityActionEnum;
    using AbilityActionEventEnum = Mechanic::Inventory::Model::AbilityActionEventEnum;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().Before<StatsSystemGroup, EffectSystemGroup>();
    }

    explicit CommandsProcessSystem(bool isInAttackPreparation) : _isInAttackPreparation(isInAttackPreparation) {}

    // An error in it is logged, and ends only the input of this player.
    void ProcessInput(Entity player, const CommandsSnapshot& commandsSnapshot);

    // also tells the client that his frame has arrived
    void Move(Entity player, Vector2 direction, std::int32_t clientFrame);
    // as if the button had just been released
    void FireAbility(Entity player, AbilityActionEnum action, std::optional<Vector2> direction);

protected:
    void OnCreate() override;
    void OnUpdate() override {}

private:
    void Process(Entity player, const CommandsSnapshot& commandsSnapshot);
    void UpdateCast(Entity player, AbilityActionEnum action, std::optional<Vector2> direction,
                    AbilityActionEventEnum abilityEvent);
    void UseConsumable(Entity player, std::uint16_t slot);

    const bool _isInAttackPreparation;
    CastingSystem* _casting = nullptr;
};

}
