#pragma once

#include "engine/render/camera.h"
#include "engine/scene/scene_loading.h"
#include "screens/names.h"

namespace App::Client::Meta::Views::MetaLootBox
{

// On the root of the stage where chests open. From TakeView until that is off, no other camera draws on the screen.
class LootSceneRoot final : public SceneBehaviour
{
public:
    void TakeView();

    static void Describe(TypeBuilder<LootSceneRoot>& type);

private:
    void OnDisabled() override;

    Ref<Lib::Engine::Camera> _camera;
    std::vector<Ref<Lib::Engine::Camera>> _hiddenCameras;
};

// Loads that stage beside the menus and keeps it, out of their sight, so that a chest opens at once.
class LootScenePreloader final : public SceneBehaviour
{
public:
    bool IsDone() const { return _load.IsDone(); }

    // none before the end and after a failure, which is logged
    const Ref<SceneNode>& SceneRoot() const { return _sceneRoot; }

    // It becomes the active scene, and stays that.
    void ShowScene() const;
    void HideScene() const;

    static void Describe(TypeBuilder<LootScenePreloader>& type);

private:
    static constexpr std::string_view SCENE = "Scenes/LootOpen";

    void OnCreated() override;
    void OnDestroyed() override;

    void OnLoaded(const Lib::Engine::SceneLoad& load);
    static SceneNode& GetRoot(const Lib::Engine::SceneInstance& scene);

    Lib::Engine::SceneLoad _load;
    Ref<SceneNode> _sceneRoot;
};

}
