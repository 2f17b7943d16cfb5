#pragma once

#include "client/presentation/streaming/scene_data.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{
class Camera;
}

namespace App::Client::Battle::Graphics::Streaming
{

// Keeps the block of cells round the ground that the camera looks at shown.
//
// - Switching is spread over frames by a budget; after a jump all switches at once.
// - Nothing is shown before all that was left behind is hidden, so the pool never serves more than one block.
class StreamingSpatialPartition final : public Lib::Engine::SceneBehaviour, public Views::Buildings::IStreamedObjects
{
public:
    static constexpr float UPDATE_BUDGET_PER_FRAME = 3; // in full cells
    static constexpr float INSTANT_SWITCH_DISTANCE = 8;

    // for developers
    bool HideEverything = false;

    // Before it starts.
    void Initialize(SceneData sceneData) { _sceneData = std::move(sceneData); }
    const SceneData& Data() const { return _sceneData; }

    void SetActive(const StreamingObjectLink& link, bool isActive) override;
    void SetCastsShadows(const StreamingObjectLink& link, bool castsShadows) override;

    static void Describe(Lib::Engine::TypeBuilder<StreamingSpatialPartition>& type);

private:
    void OnStarted() override;
    void OnLateUpdate() override;

    Lib::Engine::Vector3 LookedAtPosition();
    void MoveBlock(glm::ivec2 centre);
    void SwitchCells(float budget);
    void Switch(StreamingCell& cell, bool isVisible);

    SceneData _sceneData;

    Lib::Engine::Ref<StreamingObjectsProvider> _provider;
    Lib::Engine::Ref<Lib::Engine::Camera> _cullingCamera;
    std::vector<StreamingCell*> _activeCells; // those that should be shown
    std::vector<StreamingCell*> _cellsToDeactivate;
    StreamingCell* _currentCameraCell = nullptr;
    Lib::Engine::Vector3 _previousLookedAtPosition{0, 0, 0};
};

}
