#include "client/presentation/streaming/streaming_spatial_partition.h"

#include "client/presentation/graphics/culling_camera.h"
#include "client/presentation/streaming/streaming_objects_provider.h"
#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/scene/scene_node.h"
#include "engine_support/rendering/camera_extensions.h"

#include <algorithm>

namespace App::Client::Battle::Graphics::Streaming
{

using namespace Lib::Engine;

void StreamingSpatialPartition::SetActive(const StreamingObjectLink& link, bool isActive)
{
    if (auto* proxy = _sceneData.GetProxy(link))
        proxy->SetActive(isActive);
}

void StreamingSpatialPartition::SetCastsShadows(const StreamingObjectLink& link, bool castsShadows)
{
    if (auto* proxy = _sceneData.GetProxy(link))
        proxy->SetCastsShadows(castsShadows);
}

void StreamingSpatialPartition::OnStarted()
{
    _activeCells.reserve(_sceneData.VisibleAmountOfCells());
    _cellsToDeactivate.reserve(2 * _sceneData.VisibleAmountOfCells());
    _provider = Node().FindComponent<StreamingObjectsProvider>();
    _provider->Initialize(_sceneData);
}

void StreamingSpatialPartition::OnLateUpdate()
{
    if (HideEverything)
    {
        for (auto* cell : _activeCells)
            Switch(*cell, false);
        return;
    }

    const Vector3 position = LookedAtPosition();
    const float way = glm::distance(std::exchange(_previousLookedAtPosition, position), position);

    const auto centre = _sceneData.CellIdOf(position);
    if (auto* cell = _sceneData.GetCellById(centre); cell && std::exchange(_currentCameraCell, cell) != cell)
        MoveBlock(centre);

    SwitchCells(way > INSTANT_SWITCH_DISTANCE ? std::numeric_limits<float>::max() : UPDATE_BUDGET_PER_FRAME);
}

Vector3 StreamingSpatialPartition::LookedAtPosition()
{
    if (!_cullingCamera)
        _cullingCamera = Culling::CullingCamera::Find();
    if (!_cullingCamera)
        _cullingCamera = Camera::Main();
    return _cullingCamera ? GetGroundPointCameraLooksAt(_cullingCamera->GetTransform()) : Vector3(0);
}

void StreamingSpatialPartition::MoveBlock(glm::ivec2 centre)
{
    _cellsToDeactivate.insert(_cellsToDeactivate.end(), _activeCells.begin(), _activeCells.end());
    _sceneData.ListBlock(centre, _activeCells);
    std::erase_if(_cellsToDeactivate,
                  [&](StreamingCell* cell) { return std::ranges::find(_activeCells, cell) != _activeCells.end(); });
}

void StreamingSpatialPartition::SwitchCells(float budget)
{
    // false when another cell like this one would overdraw the budget
    auto switchAndGoOn = [&](StreamingCell& cell, bool isVisible) {
        if (cell.Visible() == isVisible)
            return true;
        Switch(cell, isVisible);
        budget -= cell.RenderersDensityFactor;
        return budget > cell.RenderersDensityFactor;
    };

    for (bool goesOn = true; goesOn && !_cellsToDeactivate.empty(); _cellsToDeactivate.pop_back())
        goesOn = switchAndGoOn(*_cellsToDeactivate.back(), false);
    if (!_cellsToDeactivate.empty())
        return;

    for (auto* cell : _activeCells)
        if (!switchAndGoOn(*cell, true))
            return;
}

void StreamingSpatialPartition::Switch(StreamingCell& cell, bool isVisible)
{
    cell.SetVisible(isVisible, _sceneData.ProxyIdToProxy, *_provider);
}

void StreamingSpatialPartition::Describe(TypeBuilder<StreamingSpatialPartition>& type)
{
    type.Define<SceneBehaviour>({FIELD(_sceneData)});
    type.Needs<StreamingObjectsProvider>();
    type.OrderNumber(Culling::CullingCamera::OrderOfFollowers);
}

}
