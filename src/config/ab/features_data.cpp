/*
 * Copies two feature switches into plain data and finds that data again as a world's singleton.
 */
#include "config/ab/features_data.h"

#include "config/ab/feature_switcher.h"
#include "engine/base/error.h"
#include "engine/ecs/entity_manager.h"

namespace App::Client::Shared::ABTesting
{

FeaturesData FeaturesData::Of(const FeatureSwitcher& switcher)
{
    // Filled by position: the order must match the declared fields, as two swapped bools would
    // still compile.
    return {switcher.PassiveHealEnabled(), switcher.SlowerGameplayEnabled()};
}

FeaturesData FeaturesData::Get(Lib::Engine::ECS::EntityManager& entityManager)
{
    if (auto* features = entityManager.FindSingleton<FeaturesData>())
        return *features;
    throw Lib::Engine::KeyNotFoundError("Features Data Not Found.");
}

}
