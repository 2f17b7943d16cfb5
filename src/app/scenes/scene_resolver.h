#pragma once

#include "app/scenes/i_scene_facade.h"

namespace Lib::Scene
{

class AggregateSceneLoadHandle;

// Switches from one facade to the next.
//
// - Its scenes load one after the other, and become active in that order once the loading screen hides the old ones.
// - Their behaviours wake while it is still pending; then the holder gets it, and its transition is listened to.
// - When a scene fails to load, the loading screen stays and says so.
class SceneResolver final : public Engine::Receiver
{
public:
    explicit SceneResolver(ISceneHolder& holder) : _holder(holder) {}

    static std::string SceneLodestoreName(std::string_view sceneName) { return "Scenes/" + std::string(sceneName); }

    // none between switches
    const FacadePtr& PendingFacade() const { return _pendingFacade; }

    void Resolve(const FacadePtr& next);

    // Gives up the switch that goes on, if any.
    void DisposePendingFacade();

private:
    void OnScenesActivated();

    ISceneHolder& _holder;
    FacadePtr _pendingFacade;
    Engine::Subscription _transition; // of the current facade
    std::shared_ptr<AggregateSceneLoadHandle> _load;
};

}
