#include "screens/store/loot/loot_scene_preloader.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_names.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Engine;

void LootSceneRoot::TakeView()
{
    const std::vector<Camera*> others(Camera::AllEnabled().begin(), Camera::AllEnabled().end());
    for (auto* camera : others)
        if (camera->DrawsOnScreen() && camera->Node().Scene() != Node().Scene())
        {
            camera->SetEnabled(false);
            _hiddenCameras.emplace_back(camera);
        }
    _camera->SetEnabled(true);
}

void LootSceneRoot::OnDisabled()
{
    _camera->SetEnabled(false);
    for (auto& camera : std::exchange(_hiddenCameras, {}))
        if (camera)
            camera->SetEnabled(true);
}

void LootScenePreloader::OnCreated()
{
    _load = LoadScene(SCENE, SceneMode::Additive);
    _load.OnCompleted({this, &LootScenePreloader::OnLoaded});
}

void LootScenePreloader::OnLoaded(const SceneLoad& load)
{
    if (!load.HasSucceeded())
        return Logging::DebugLogger::LogError(Name(), Format("The scene {0} could not be loaded.", SCENE));
    _sceneRoot = &GetRoot(*load.Result());
}

// Its file has it out of the menus' sight, and off.
SceneNode& LootScenePreloader::GetRoot(const SceneInstance& scene)
{
    for (auto& root : scene.Roots())
        if (root->FindComponent<LootSceneRoot>())
            return *root;
    throw InvalidOperationError(
        Format("Loot scene is missing root object marked with {0}", FullNameOf(typeid(LootSceneRoot))));
}

void LootScenePreloader::ShowScene() const
{
    _sceneRoot->SetActive(true);
    SetActiveScene(*_sceneRoot->Scene());
}

void LootScenePreloader::HideScene() const
{
    if (_sceneRoot)
        _sceneRoot->SetActive(false);
}

// A scene that opens in place of all has removed it already.
static void UnloadIfOpen(const SceneLoad& load)
{
    if (const auto scene = load.Result(); scene && scene->State() == SceneState::Open)
        UnloadScene(scene);
}

void LootScenePreloader::OnDestroyed()
{
    if (_load.IsDone())
        UnloadIfOpen(_load);
    else
        _load.OnCompleted(&UnloadIfOpen);
}

void LootSceneRoot::Describe(TypeBuilder<LootSceneRoot>& type)
{
    type.Define<SceneBehaviour>({FIELD(_camera, .Required = true)});
}

void LootScenePreloader::Describe(TypeBuilder<LootScenePreloader>& type) { type.Define<SceneBehaviour>({}); }

}
