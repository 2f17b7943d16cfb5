#pragma once

#include "engine/scene/scene_loading.h"
#include "ui/i_scene_load_progress.h"

#include <deque>

namespace Lib::Scene
{

// One scene, which waits after its load until its activation is allowed.
class DelayedActivationSceneLoadHandle final : public ISceneLoadProgress, public Engine::Receiver
{
public:
    Engine::EventList<> OnLoaded;
    Engine::EventList<> OnCompleted;

    DelayedActivationSceneLoadHandle(std::string name, Engine::SceneMode mode) : _name(std::move(name)), _mode(mode) {}

    void Start();

    // It tells nobody anything from now on, and a scene that still waits is dropped.
    void Abandon();

    bool IsDone() const override { return _isActive; }
    float Progress() const override;
    void AllowSceneActivation() override;

private:
    void OnLoadEnded(Engine::SceneLoad load);
    void ActivateIfDue();
    void OnActivationEnded(Engine::SceneLoad activation);

    const std::string _name;
    const Engine::SceneMode _mode;
    Engine::SceneLoad _load;
    std::shared_ptr<Engine::SceneInstance> _waitingScene;
    bool _isActivationAllowed = false;
    bool _isActive = false;
};

// The scenes of one facade: the first in place of all open ones, each further one beside it, when that is loaded.
class AggregateSceneLoadHandle final : public ISceneLoadProgress, public Engine::Receiver
{
public:
    // all are active
    Engine::EventList<> OnCompleted;

    explicit AggregateSceneLoadHandle(const std::vector<std::string>& sceneNames);

    void Abandon();

    bool IsDone() const override;
    float Progress() const override;
    void AllowSceneActivation() override;

private:
    void OnPartCompleted();

    std::deque<DelayedActivationSceneLoadHandle> _parts;
};

}
