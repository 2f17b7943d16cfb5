/*
 * Looks up the baked cell of a point in steps: the chunk on the map, the cell within the chunk,
 * and then the shared cell type to which the stored id leads. The index is checked at each of
 * these steps, so damaged data gives null, like a chunk without data. The Describe methods list
 * the stored fields for the engine.
 */
#include "battle/match/visibility/visibility_grid.h"

#include "engine/base/engine_log.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Server::Visibility::BakedVisibility
{

using namespace Lib::Engine;
using Grid = VisibilityGridConstants;

// A stored grid may be damaged.
template <class T>
static const T* ItemAt(const std::vector<T>& items, std::int64_t index)
{
    // A negative index turns into a huge unsigned one, so a single comparison guards both ends.
    return static_cast<std::size_t>(index) < items.size() ? &items[static_cast<std::size_t>(index)] : nullptr;
}

// Floor, because plain truncation would take -0.3 / 5 to 0 and let a point just outside the map
// count as inside; floor gives -1.
static std::int64_t StepsIn(float way, float step) { return TruncTo<std::int32_t>(std::floor(way / step)); }

const VisibilityGridCell* VisibilityGrid::GetCell(Vector2 position) const
{
    if (std::isnan(position.x) || std::isnan(position.y))
        return nullptr;

    constexpr float side = Grid::CHUNK_PHYSICAL_SIZE;
    auto chunkX = StepsIn(position.x, side), chunkY = StepsIn(position.y, side);
    auto index = chunkX * Grid::CHUNKS_COUNT.y + chunkY;
    // The axes are checked one by one, as the index alone can mislead: with 240 chunks to a
    // column, chunk (0, 240) would give 240, which is chunk (1, 0).
    if (chunkX < 0 || chunkX >= Grid::CHUNKS_COUNT.x || chunkY < 0 || chunkY >= Grid::CHUNKS_COUNT.y)
    {
        EngineLog::Error("Trying to get chunk for position {0} chunkX={1}. chunkY{2}. "
                         "Position's chunk's index is out of bounds: index={3} > chunks.Length={4}",
                         Format("({0:F1}, {1:F1})", position.x, position.y), chunkX, chunkY, index, Chunks.size());
        return nullptr;
    }

    auto* chunk = ItemAt(Chunks, index);
    if (!chunk || !*chunk)
        return nullptr;
    auto cellX = StepsIn(position.x - side * static_cast<float>(chunkX), Grid::CELL_PHYSICAL_SIZE);
    auto cellY = StepsIn(position.y - side * static_cast<float>(chunkY), Grid::CELL_PHYSICAL_SIZE);
    // For (12.6, 3.1) the chunk is (2, 0), index 480. The rest, (2.6, 3.1), lies in cell (10, 12),
    // index 10 * 20 + 12 = 212.
    auto* id = ItemAt((*chunk)->CellsTypeIds, cellX * Grid::CELLS_IN_CHUNK.y + cellY);
    return id ? ItemAt(CellsTypes, *id) : nullptr;
}

void VisibilityGridCell::Describe(TypeBuilder<VisibilityGridCell>& type)
{
    type.Define({
        FIELD(CanSeeInsideBuildings),
        FIELD(LocatedInsideBuildings),
        FIELD(InsideBushes),
    });
}

void VisibilityGridChunk::Describe(TypeBuilder<VisibilityGridChunk>& type) { type.Define({FIELD(CellsTypeIds)}); }

void VisibilityGrid::Describe(TypeBuilder<VisibilityGrid>& type)
{
    type.Define<Component>({FIELD(Chunks), FIELD(CellsTypes)});
}

}
