#include "client/presentation/streaming/scene_data.h"

#include "client/presentation/streaming/streaming_objects_provider.h"
#include "engine/base/engine_log.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_node.h"

namespace App::Client::Battle::Graphics::Streaming
{

using namespace Lib::Engine;

StreamingObjectProxy::StreamingObjectProxy(std::int32_t prototypeId, Vector3 position, Quaternion rotation,
                                           Vector3 scale)
    : _prototypeId(prototypeId),
      _position(position),
      _rotation(rotation),
      _scale(scale)
{}

void StreamingObjectProxy::OnVisibilityChanged(bool isVisible, StreamingObjectsProvider& pool)
{
    _visibleFromCellsCounter += isVisible ? 1 : -1;
    if (_visibleFromCellsCounter < 0)
        EngineLog::Error("Proxy _visibleFromCellsCounter must be >=0, but it's {0}", _visibleFromCellsCounter);

    if (_visibleFromCellsCounter > 0 && !_streamingObject)
    {
        _streamingObject = &pool.GetStreamingObject(_prototypeId, _position, _rotation, _scale);
        ApplyLook();
    }
    else if (_visibleFromCellsCounter == 0 && _streamingObject)
    {
        pool.ReturnStreamingObject(_prototypeId, *std::exchange(_streamingObject, nullptr));
    }
}

void StreamingObjectProxy::SetActive(bool isActive)
{
    _isActive = isActive;
    ApplyLook();
}

void StreamingObjectProxy::SetCastsShadows(bool castsShadows)
{
    _castsShadows = castsShadows;
    ApplyLook();
}

void StreamingObjectProxy::ApplyLook()
{
    if (!_streamingObject)
        return;
    auto& renderer = _streamingObject->GetRenderer();
    renderer.Node().SetActive(_isActive);
    renderer.CastsShadows = _castsShadows.value_or(renderer.CastsShadows);
}

std::int32_t StreamingCell::AddProxy(std::int32_t proxyId)
{
    _proxiesIds.push_back(proxyId);
    return std::int32_t(_proxiesIds.size()) - 1;
}

void StreamingCell::CalculateRenderersDensity(float presumedMaxRenderers)
{
    RenderersDensityFactor = float(_proxiesIds.size()) / presumedMaxRenderers;
}

void StreamingCell::SetVisible(bool isVisible, std::vector<StreamingObjectProxy>& proxies,
                               StreamingObjectsProvider& pool)
{
    if (std::exchange(_visible, isVisible) != isVisible)
        for (auto id : _proxiesIds)
            proxies.at(id).OnVisibilityChanged(isVisible, pool);
}

SceneData::SceneData(float cellSize, std::int32_t cellsAroundPlayer, std::int32_t cellNum)
    : StreamingCells(cellNum * cellNum),
      CellSize(cellSize),
      CellNum(cellNum),
      CellsAroundPlayer(cellsAroundPlayer)
{}

glm::ivec2 SceneData::CellIdOf(const Vector3& position) const
{
    return {TruncTo<std::int16_t>(position.x / CellSize), TruncTo<std::int16_t>(position.z / CellSize)};
}

StreamingCell* SceneData::GetCellById(glm::ivec2 id)
{
    const bool isInside = id.x >= 0 && id.y >= 0 && id.x < CellNum && id.y < CellNum;
    return isInside ? &StreamingCells.at(id.x * CellNum + id.y) : nullptr;
}

void SceneData::ListBlock(glm::ivec2 centre, std::vector<StreamingCell*>& block)
{
    block.clear();
    for (int x = -CellsAroundPlayer; x <= CellsAroundPlayer; ++x)
        for (int z = -CellsAroundPlayer; z <= CellsAroundPlayer; ++z)
            if (auto* cell = GetCellById(centre + glm::ivec2(x, z)))
                block.push_back(cell);
}

StreamingObjectProxy* SceneData::GetProxy(const StreamingObjectLink& link)
{
    const auto [column, row, place] = link.Link;
    auto* cell = GetCellById({column, row});
    if (!link.HasValue || !cell || place < 0 || place >= std::ssize(cell->ProxiesIds()))
        return nullptr;
    return &ProxyIdToProxy.at(cell->ProxiesIds()[place]);
}

void StreamingObjectProxy::Describe(TypeBuilder<StreamingObjectProxy>& type)
{
    type.Define({FIELD(_prototypeId), FIELD(_position), FIELD(_rotation), FIELD(_scale)});
}

void StreamingCell::Describe(TypeBuilder<StreamingCell>& type)
{
    type.Define({FIELD(RenderersDensityFactor), FIELD(_proxiesIds)});
}

void SceneData::Describe(TypeBuilder<SceneData>& type)
{
    type.Define({FIELD(IdToPrototype), FIELD(PrototypeIdToCount), FIELD(ProxyIdToProxy), FIELD(StreamingCells),
                 FIELD(CellSize), FIELD(CellNum), FIELD(CellsAroundPlayer)});
}

}
