#pragma once

#include "engine/scene/scene_behaviour.h"

#include <cstdint>

namespace Mechanic::Battle::Model
{
struct BattleSettings;
}

namespace Lib::Engine::Pooling
{

// On a preloaded template: how many copies its pool should have when a battle begins.
class ObjectPoolPreload final : public SceneBehaviour
{
public:
    std::int32_t PreloadCount = 1;

    static void Describe(TypeBuilder<ObjectPoolPreload>& type);
};

// Fills the pools while a battle loads, so that its first effects and monsters need not be made in play:
//
// 1. one copy of each template with an ObjectPoolPreload,
// 2. as many more as the time allows,
// 3. the monsters and the views of the cards that the server names.
class ObjectPoolPreloader final : public SceneBehaviour
{
public:
    // A load that has taken longer gets no more copies.
    static constexpr float TARGET_BATTLE_MAP_LOAD_TIME_SECONDS = 22.5f;
    static constexpr std::int32_t MAX_VFX_OF_ONE_TYPE_PER_CHARGE = 4;
    static constexpr std::int32_t MAX_STATUS_OF_ONE_TYPE = 5;
    // whatever a server asks for
    static constexpr std::int32_t MOST_COPIES = 500;

    // The size of a pool after the second pass, by the seconds that the load and the first pass have taken.
    static std::int32_t CopiesInTime(std::int32_t preloadCount, float loadSeconds, float firstPassSeconds);

    // The third pass. It skips unknown ids.
    static void PreloadForBattle(const Mechanic::Battle::Model::BattleSettings& settings);

    static void Describe(TypeBuilder<ObjectPoolPreloader>& type);

private:
    void OnStarted() override;

    // whether there is time for more
    static bool PreloadMarkedTemplates();
    static Fiber AwaitBattleSettings();

    bool _autoPreloadResources = false;
};

}
