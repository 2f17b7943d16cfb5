#pragma once

#include "app/scenes/scene_scope.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle
{
class BattleFacade;

namespace State
{
struct BattleViewState;
}
}

namespace App::Client::Battle::Views
{

// The base of things in the world that follow the battle's state, from their start to their end.
class BattleView : public Lib::Engine::SceneBehaviour, public Lib::Scene::ISceneView<State::BattleViewState>
{
public:
    std::uint32_t Id = 0;

    virtual bool IsPlayer() const { return false; }
    // none outside a battle
    static BattleFacade* Facade();

    static void Describe(Lib::Engine::TypeBuilder<BattleView>& type);

protected:
    void OnStarted() override;
    void OnDestroyed() override;
};

}
