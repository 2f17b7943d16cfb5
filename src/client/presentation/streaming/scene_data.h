#pragma once

#include "battle/match/visibility/building_view.h"
#include "engine/base/vectors.h"

#include <array>
#include <span>
#include <vector>

// What only decorates a map is no part of its scene. The level tool reduces each such renderer to a proxy and files it
// in the cells of a grid; one object of each look remains, as a prototype. A proxy borrows a copy of its prototype
// while any of its cells is shown.
namespace App::Client::Battle::Graphics::Streaming
{

class AStreamingObject;
class StreamingObjectsProvider;
using Views::Buildings::StreamingObjectLink;

class StreamingObjectProxy
{
public:
    StreamingObjectProxy() = default;
    StreamingObjectProxy(std::int32_t prototypeId, Lib::Engine::Vector3 position, Lib::Engine::Quaternion rotation,
                         Lib::Engine::Vector3 scale);

    std::int32_t PrototypeId() const { return _prototypeId; }
    bool IsVisible() const { return _streamingObject != nullptr; }
    // none unless it is visible
    AStreamingObject* GetStreamingObject() const { return _streamingObject; }

    // One of its cells was shown or hidden.
    void OnVisibilityChanged(bool isVisible, StreamingObjectsProvider& pool);

    // These hold for the copy that it has, and for every later one.
    void SetActive(bool isActive);
    void SetCastsShadows(bool castsShadows);

    static void Describe(Lib::Engine::TypeBuilder<StreamingObjectProxy>& type);

private:
    void ApplyLook();

    std::int32_t _prototypeId = 0;
    Lib::Engine::Vector3 _position{0, 0, 0};
    Lib::Engine::Quaternion _rotation{1, 0, 0, 0};
    Lib::Engine::Vector3 _scale{1, 1, 1};

    AStreamingObject* _streamingObject = nullptr;
    std::int32_t _visibleFromCellsCounter = 0;
    bool _isActive = true;
    std::optional<bool> _castsShadows; // none: as its prototype
};

class StreamingCell
{
public:
    // What switching it costs: 1 for a full cell.
    float RenderersDensityFactor = 0;

    // Answers its place in the cell, which links name.
    std::int32_t AddProxy(std::int32_t proxyId);
    void CalculateRenderersDensity(float presumedMaxRenderers);
    std::span<const std::int32_t> ProxiesIds() const { return _proxiesIds; }

    bool Visible() const { return _visible; }
    void SetVisible(bool isVisible, std::vector<StreamingObjectProxy>& proxies, StreamingObjectsProvider& pool);

    static void Describe(Lib::Engine::TypeBuilder<StreamingCell>& type);

private:
    std::vector<std::int32_t> _proxiesIds;
    bool _visible = false;
};

// Ids are places in these lists.
struct SceneData
{
    std::vector<Lib::Engine::Ref<Lib::Engine::SceneNode>> IdToPrototype;
    std::vector<std::int32_t> PrototypeIdToCount; // the most that any block of cells shows
    std::vector<StreamingObjectProxy> ProxyIdToProxy;

    // Column by column, from the world's origin to the east and north.
    std::vector<StreamingCell> StreamingCells;
    float CellSize = 1;
    std::int32_t CellNum = 0;
    // The shown block reaches so many cells each way.
    std::int32_t CellsAroundPlayer = 0;

    SceneData() = default;
    SceneData(float cellSize, std::int32_t cellsAroundPlayer, std::int32_t cellNum);

    std::int32_t VisibleAmountOfCells() const { return (2 * CellsAroundPlayer + 1) * (2 * CellsAroundPlayer + 1); }
    glm::ivec2 CellIdOf(const Lib::Engine::Vector3& position) const;
    // none outside the grid
    StreamingCell* GetCellById(glm::ivec2 id);
    // Refills the list with the block round a cell, column by column.
    void ListBlock(glm::ivec2 centre, std::vector<StreamingCell*>& block);
    // none for a link that names nothing here
    StreamingObjectProxy* GetProxy(const StreamingObjectLink& link);

    static void Describe(Lib::Engine::TypeBuilder<SceneData>& type);
};

}
