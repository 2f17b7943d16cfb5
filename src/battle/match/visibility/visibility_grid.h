#pragma once

#include "core/math/vector_extension.h"
#include "core/struct/fixed_ushort_set4.h"
#include "engine/scene/component.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Visibility::BakedVisibility
{

struct VisibilityGridConstants
{
    using Vector2Int = Lib::Engine::Mathematics::Vector2Int;

    static constexpr Vector2Int PHYSICAL_MAP_SIZE{1200, 1200};
    static constexpr int CHUNK_PHYSICAL_SIZE = 5;
    static constexpr Vector2Int CHUNKS_COUNT{PHYSICAL_MAP_SIZE.x / CHUNK_PHYSICAL_SIZE,
                                             PHYSICAL_MAP_SIZE.y / CHUNK_PHYSICAL_SIZE};
    static constexpr float CELL_PHYSICAL_SIZE = 0.25f;
    static constexpr Vector2Int CELLS_IN_CHUNK{20, 20};
    // A cell holds what an actor of this radius touches at its lower corner.
    static constexpr float ACTOR_RADIUS = 0.5f;

    static_assert(CELLS_IN_CHUNK.x * CELL_PHYSICAL_SIZE == CHUNK_PHYSICAL_SIZE);
};

struct VisibilityGridCell
{
    Lib::Struct::FixedUshortSet4 CanSeeInsideBuildings{};
    Lib::Struct::FixedUshortSet4 LocatedInsideBuildings{};
    bool InsideBushes = false;

    bool operator==(const VisibilityGridCell&) const = default;

    static void Describe(Lib::Engine::TypeBuilder<VisibilityGridCell>& type);
};

struct VisibilityGridChunk
{
    // column by column
    std::vector<std::uint16_t> CellsTypeIds;

    bool operator==(const VisibilityGridChunk&) const = default;

    static void Describe(Lib::Engine::TypeBuilder<VisibilityGridChunk>& type);
};

// Tells for each point of the map whether it lies in bushes, in which buildings, and into which one sees from there.
// Baked with the map's scene.
class VisibilityGrid final : public Lib::Engine::Component
{
public:
    // column by column; none where neither bush nor building is
    std::vector<std::optional<VisibilityGridChunk>> Chunks;
    // each kind of cell once, by its id
    std::vector<VisibilityGridCell> CellsTypes;

    // None in a chunk without data. Outside the map none too, with an error entry.
    const VisibilityGridCell* GetCell(Lib::Engine::Vector2 position) const;

    static void Describe(Lib::Engine::TypeBuilder<VisibilityGrid>& type);
};

}
