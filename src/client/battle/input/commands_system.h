#pragma once

#include "client/battle/hud/controls/ability_buttons_query.h"
#include "client/battle/input/input_collector.h"
#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Client::System
{

using Shared::Component::Commands::CommandsSnapshot;

// Empties the collectors of all controls once per frame, and keeps what they held for the next tick.
class CommandsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<SynchronizationSystemGroup>().Always(); }

    explicit CommandsSystem(bool arePlayersTaggedAsBots) : _arePlayersTaggedAsBots(arePlayersTaggedAsBots) {}

    // the number of the last snapshot; the first has 1
    std::int32_t CurrentFrame() const { return _snapshot.Frame; }

    // Valid until the next call. A second one in the same frame repeats the direction and the buttons that are held.
    const CommandsSnapshot& TakeCommandsSnapshot();

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Vector2 TakeMoveDirection();
    void TakeFired(App::Client::Battle::InputCollector& collector);
    bool IsStillIdle(const Shared::Component::Commands::AbilityEvent& fired) const;

    const bool _arePlayersTaggedAsBots;
    ECS::Query _keyboards;
    ECS::Query _sticks;
    App::Client::Battle::Views::AbilityButtonsQuery _buttons;
    ECS::Query _astralExits;
    ECS::Query _weaponSwitches;
    ECS::Query _debugSkills;

    Vector2 _moveDirection{0, 0};
    std::vector<Shared::Component::Commands::AbilityEvent> _firedAbilities;
    std::vector<Shared::Component::Commands::AbilityEvent> _taken; // of one control in this frame
    std::vector<Shared::Component::Commands::FiredConsumable> _firedConsumables;

    CommandsSnapshot _snapshot;
    bool _isSnapshotOfThisFrame = false;
};

}
