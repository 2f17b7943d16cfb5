#pragma once

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace App::Client::Shared::ABTesting
{

class FeatureSwitcher;

// The features that are switched on in a battle world. Each world has one, which never changes.
struct FeaturesData
{
    bool PassiveHealEnabled;
    bool SlowerGameplayEnabled;

    static FeaturesData Of(const FeatureSwitcher& switcher);

    // that of the world; a KeyNotFoundError without one
    static FeaturesData Get(Lib::Engine::ECS::EntityManager& entityManager);
};

}
