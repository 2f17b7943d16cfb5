#pragma once

#include "config/ab/feature_switcher.h"
#include "net/battle/protocol/deploy_settings.h"
#include "server/world/deployment/start_position_counter.h"

namespace Mechanic::Battle::Impl::Server
{

// What one player is offered on the deployment screen.
class StartPositionsFilter
{
public:
    using FeatureSwitcher = App::Client::Shared::ABTesting::FeatureSwitcher;
    using Offer = Lib::Engine::Map<std::int32_t, Deploy::Model::StartPositionInfo>;

    // All three must outlive it.
    StartPositionsFilter(const FeatureSwitcher& features, const StartPositionProvider& positions,
                         StartPositionCounter& counter)
        : _features(features),
          _positions(positions),
          _counter(counter)
    {}

    // The match's offer, each at a random point of its circle. In the slower gameplay one position of his own.
    Offer GetFilteredPositions(const Lib::Engine::Guid& player);

private:
    const FeatureSwitcher& _features;
    const StartPositionProvider& _positions;
    StartPositionCounter& _counter;
};

// These two keep a player's deployment screen current.
void UpdateDeathZoneData(Deploy::Model::DeploySettings& settings, const Shared::Component::DeathZone::DeathZone& zone,
                         float timeLeftUntilAutoDeploy);
void UpdateStartPositionsPlayerDeployedCount(Deploy::Model::DeploySettings& settings,
                                             const StartPositionCounter& counter, IDeploymentWorld& world);

}
