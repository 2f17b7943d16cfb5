#pragma once

#include "engine/scene/scene_behaviour.h"

#include <cstdint>
#include <string>

namespace Lib::Engine
{
class TextLabel;
}

namespace Lib::Engine::ECS
{
class EntityManager;
}

namespace App::Client::Battle
{
class BattleFacade;
}

namespace App::Client::Battle::Views
{

// Temporary: it goes when the HUD's panels and the loot's icons are there.
//
// Tells in plain text how the battle stands. F picks up the nearest loot.
class PlainBattleView final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PlainBattleView>& type);

private:
    void OnUpdate() override;

    // Answers what is to be shown.
    std::string_view Fight(BattleFacade& facade);

    void ReadServerData(Lib::Engine::ECS::EntityManager& entities);

    Lib::Engine::Ref<Lib::Engine::TextLabel> _label;

    // keeps its memory from frame to frame
    std::string _standing;
    std::int32_t _health = 0;
    std::int32_t _fightersAlive = 0;
};

}
