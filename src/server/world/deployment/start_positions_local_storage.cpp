/*
 * Collects the start markers once, numbers them from 0 and keeps them both as one list and grouped
 * by type. An id is the index in the full list, and the grouped copies carry the same ids.
 */
#include "server/world/deployment/start_positions_local_storage.h"

#include "core/math/vector_extension.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine_support/scene/scene_node_extension.h"
#include "engine_support/scene/tags.h"

namespace Mechanic::Battle::Impl::Server
{

using namespace Lib::Engine;
using Shared::PlayerStartPositionBehaviour;

static PlayerStartPositionBehaviour* MakeDefaultMarker()
{
    SceneNode& node = MakeNode("PlayerStartPosition");
    node.GetTransform().SetPosition({610, 0, 540});
    return node.AddComponent<PlayerStartPositionBehaviour>().Get();
}

static std::vector<PlayerStartPositionBehaviour*> FindMarkers(const TagObject* tag)
{
    auto markers = FindAllComponents<PlayerStartPositionBehaviour>(false);
    if (markers.empty())
        markers.push_back(MakeDefaultMarker());
    if (!tag)
        return markers;

    auto lacksTag = [&](const PlayerStartPositionBehaviour* marker) { return !HasTag(marker->Node(), *tag); };
    // This is tested before erasing, because the list must not end up empty. Of 5 markers with 2
    // tagged, 2 remain; with none tagged, all 5 do.
    if (std::ranges::all_of(markers, lacksTag))
        EngineLog::Warning("No start position has the tag {0}, so all of them count.", tag->Name());
    else
        std::erase_if(markers, lacksTag);
    return markers;
}

StartPositionsLocalStorage::StartPositionsLocalStorage(const TagObject* positionTag)
{
    for (auto* marker : FindMarkers(positionTag))
    {
        // The size is read before the push, so the first marker gets id 0 and ids stay equal to
        // indices.
        StartPosition position{static_cast<std::int32_t>(_allStartPositions.size()),
                               Mathematics::VectorExtension::To2D(marker->GetTransform().Position()),
                               marker->GetRadius(), marker->GetPositionType(), marker->GetName()};
        _allStartPositions.push_back(position);
        _startPositionsByType.GetOrAdd(position.Type).push_back(position);
    }
}

const StartPosition& StartPositionsLocalStorage::GetStartPositionById(std::int32_t id) const
{
    // A negative id such as -1 must be refused here, since the cast below would turn it into a
    // huge index.
    if (id < 0 || id >= std::ssize(_allStartPositions))
        throw IndexError("No start point for pointId found!");
    return _allStartPositions[static_cast<std::size_t>(id)];
}

}
