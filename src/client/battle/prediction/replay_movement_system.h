/*
 * Declares the system that ends a prediction step by moving the fighter and marking the command as
 * done.
 */
#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/prediction/replay_commands_history_system.h"

namespace Mechanic::Battle::Impl::Client::System
{

// Walks and turns the own fighter by one command, which is simulated then.
class ReplayMovementSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        // The history has dropped the acknowledged commands by then, so the first one left is the
        // right one to apply.
        runs.In<ReplaySystemGroup>().After<ReplayCommandsHistorySystem>();
    }

    ReplayMovementSystem(ReplayCommandsHistorySystem& history, const IdentityMap& identities)
        : _history(history),
          _identityMap(identities)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Move(Entity fighter, const Shared::Component::Commands::CommandsSnapshot& commands);

    ReplayCommandsHistorySystem& _history;
    const IdentityMap& _identityMap;
    // Tells whether the fighter has the components that a move needs.
    ECS::Query _mainCharacterGroup;
};

}
