/*
 * Puts the input and prediction systems into a world and wires them by reference. The command
 * history comes first, since casting, movement, re-simulation and latency analytics take it in
 * their constructors. The order here serves these arguments, while the order of running is set by
 * each system's Declare.
 */
#include "client/battle/prediction/prediction_systems.h"

#include "client/battle/identities/create_identity_system.h"
#include "client/battle/input/commands_history_system.h"
#include "client/battle/prediction/network_analytics_systems.h"
#include "client/battle/prediction/replay_casting_system.h"
#include "client/battle/prediction/replay_event_systems.h"
#include "client/battle/prediction/replay_movement_system.h"
#include "client/battle/prediction/resimulation_systems.h"
#include "config/ab/feature_switcher.h"
#include "config/app_settings/app_settings.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace System;

static ReplayCommandsHistorySystem& AddPrediction(ECS::World& world)
{
    // Casting and movement keep a reference to this map, so its system has to outlive them.
    auto& identities = Lib::Engine::Deref(world.FindSystem<CreateIdentitySystem>()).IdentityMap;
    auto& history = world.AddSystem<ReplayCommandsHistorySystem>();
    // Without held casts no predicted events are fired, so the systems that show and destroy them
    // are left out as well.
    if (App::Client::Shared::ABTesting::FeatureSwitcher::AttackPreparationEnabled())
    {
        auto& events = world.AddSystem<ReplayEventComponentSystem>();
        world.AddSystem<ReplayCastingSystem>(history, events, identities);
        world.AddSystem<DestroyResimulatedFiredEventsSystem>();
    }
    world.AddSystem<ReplayMovementSystem>(history, identities);
    world.AddSystem<InitReplayDataSystem>(history);
    world.AddSystem<SimulateReplayGroupSystem>(history);
    world.AddSystem<CommandLatencyAnalyticsSystem>(history);
    return history;
}

void AddInputAndPredictionSystems(ECS::World& world)
{
    const bool areBots = App::Settings::AppSettings::ArePlayersTaggedAsBots();
    auto& commands = world.AddSystem<CommandsSystem>(areBots);
    // For bots the history is null, and CommandsHistorySystem is given that null.
    auto* history = areBots ? nullptr : &AddPrediction(world);
    world.AddSystem<SendNetworkStatisticsEventSystem>();
    world.AddSystem<CommandsHistorySystem>(commands, history);
}

}
