/*
 * Bakes the visibility grid from the colliders of bushes and buildings. The buildings' colliders
 * first get their layers and ids, then the colliders are copied as flat footprints into a separate
 * 2D scene, and that scene is probed chunk by chunk and cell by cell. This order is needed: a
 * footprint takes its layer when it is copied, and the cells read the building ids from the nodes.
 * Cells are stored as ids into a list of distinct kinds, and a chunk that touches nothing stays
 * empty.
 */
#include "battle/match/visibility/visibility_grid_generator.h"

#include "battle/match/visibility/building_view.h"
#include "engine/base/engine_log.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/scene_search.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"

#include <array>

namespace Mechanic::Battle::Impl::Server::Visibility::BakedVisibility
{

using namespace Lib::Engine;
using namespace App::Client::Battle::Views::Buildings;
using Grid = VisibilityGridConstants;

namespace
{

void MarkBuildings()
{
    auto buildings = BuildingView::GetAllBuildingsWithPersistentOrder();
    // The id is the building's place in the persistent order, starting from 1, because a set of
    // building ids that are all zero means no building.
    for (std::size_t index = 1; index < buildings.size(); index++)
    {
        auto id = static_cast<std::uint16_t>(index);
        for (auto& roof : buildings[index]->RoofColliders)
        {
            roof->Node().SetLayer(LayerHolder::BUILDINGS_ROOF_LAYER);
            GetOrAddComponent<BuildingViewId>(roof->Node()).Id = id;
        }
        for (auto& insides : buildings[index]->InsidesColliders)
        {
            insides->Node().SetLayer(LayerHolder::BUILDINGS_INSIDES_LAYER);
            // An id that is already there stays, for instance when the same node served as a roof
            // above; its layer still becomes that of the insides.
            if (!HasComponent<BuildingViewId>(insides->Node()))
                insides->Node().AddComponent<BuildingViewId>()->Id = id;
        }
    }
}

// What bushes and buildings cover of the ground.
class Cover
{
public:
    Cover()
    {
        for (auto* collider : FindAllComponents<SceneCollider3D>(false))
        {
            SceneNode& node = collider->Node();
            // The shift binds tighter than the &, so this tests the mask's bit for the node's
            // layer: for layer 9, bit 9.
            if (!collider->IsEnabled() || (_mask >> node.Layer() & 1) == 0)
                continue;
            auto [shape, pose] = Footprint(*collider);
            // The node goes along because CellAt finds the building's id on it, so the nodes must
            // outlive this object.
            _footprints.Create(shape, pose, node.Layer(), {}, &node);
        }
    }

    bool TouchesChunk(Vector2 corner)
    {
        const Vector2 size(Grid::CHUNK_PHYSICAL_SIZE);
        // The probe is placed by its centre: for the chunk at (10, 0) that is (12.5, 2.5).
        return !Touched(Shape2D::Box(size), corner + size / 2.0f).empty();
    }

    VisibilityGridCell CellAt(Vector2 corner)
    {
        VisibilityGridCell cell;
        for (auto* collider : Touched(Shape2D::Circle(Grid::ACTOR_RADIUS), corner))
        {
            if (collider->Layer() == _bushesLayer)
                cell.InsideBushes = true;
            else if (auto building = collider->Node()->FindComponent<BuildingViewId>())
            {
                // Touching a roof or the insides lets one see into the building, but the insides
                // alone place one in it. Near several buildings a cell collects the ids of each.
                cell.CanSeeInsideBuildings.Add(building->Id);
                if (collider->Layer() == _insidesLayer)
                    cell.LocatedInsideBuildings.Add(building->Id);
            }
        }
        return cell;
    }

private:
    // The result views the one shared array, so it holds until the next call and must be used up
    // before that.
    std::span<Collider2D*> Touched(const Shape2D& probe, Vector2 position)
    {
        int count = _footprints.Overlap(probe, {.Position = position}, _mask, _colliders);
        return std::span(_colliders).first(static_cast<std::size_t>(count));
    }

    const std::int32_t _mask = static_cast<std::int32_t>(LayerHolder::BUSHES_BUILDINGS_ROOF_AND_INSIDES_LAYER_MASK);
    const int _bushesLayer = LayerHolder::BUSHES_LAYER;
    const int _insidesLayer = LayerHolder::BUILDINGS_INSIDES_LAYER;
    CollisionScene2D _footprints;
    std::array<Collider2D*, 32> _colliders{};
};

// A map has a few kinds of cell for each building, so a walk through them is quick.
std::uint16_t IdOf(const VisibilityGridCell& cell, std::vector<VisibilityGridCell>& types)
{
    // For a new kind the search ends at the size of the list, which is just the index it gets when
    // appended: with three kinds known, the new one gets 3.
    auto id = static_cast<std::size_t>(std::ranges::find(types, cell) - types.begin());
    if (id == types.size())
        types.push_back(cell);
    // Ids are stored in 16 bits, which leaves room for 65536 kinds.
    return static_cast<std::uint16_t>(id);
}

VisibilityGridChunk BakeChunk(Cover& cover, Vector2 corner, std::vector<VisibilityGridCell>& types)
{
    VisibilityGridChunk chunk;
    // Rows run in the inner loop to match the index in GetCell: column 10, row 12 lands at 212.
    // Swapping the loops would mirror the cells of a chunk.
    for (int column = 0; column < Grid::CELLS_IN_CHUNK.x; column++)
        for (int row = 0; row < Grid::CELLS_IN_CHUNK.y; row++)
            chunk.CellsTypeIds.push_back(
                IdOf(cover.CellAt(corner + Vector2(column, row) * Grid::CELL_PHYSICAL_SIZE), types));
    return chunk;
}

}

VisibilityGrid& VisibilityGridGenerator::Generate()
{
    MarkBuildings();
    Cover cover;
    auto& grid = *MakeNode("BakedVisibilityGrid").AddComponent<VisibilityGrid>();
    int populated = 0;
    for (int column = 0; column < Grid::CHUNKS_COUNT.x; column++)
        for (int row = 0; row < Grid::CHUNKS_COUNT.y; row++)
        {
            // The slot is added before the test, so that empty chunks keep their place too and
            // GetCell can compute an index from column and row.
            auto& chunk = grid.Chunks.emplace_back();
            const Vector2 corner(column * Grid::CHUNK_PHYSICAL_SIZE, row * Grid::CHUNK_PHYSICAL_SIZE);
            if (!cover.TouchesChunk(corner))
                continue;
            chunk = BakeChunk(cover, corner, grid.CellsTypes);
            populated++;
        }

    auto types = std::ssize(grid.CellsTypes);
    // A chunk has 400 cells, and those beyond the first of their kind count as reused: 100 chunks
    // with 30 kinds give 40000 - 30 = 39970.
    EngineLog::Info("Populated chunks: {0}%. Reused cells: {1}. Cell types {2}.",
                    static_cast<float>(populated) / static_cast<float>(grid.Chunks.size()) * 100,
                    populated * Grid::CELLS_IN_CHUNK.x * Grid::CELLS_IN_CHUNK.y - types, types - 1);
    return grid;
}

VisibilityGrid& VisibilityGridProvider::GetVisibilityGrid()
{
    // A grid in the scene is preferred, as baking probes 240 * 240 = 57600 chunks and changes the
    // buildings' nodes.
    if (auto grid = FindFirst<VisibilityGrid>())
        return *grid;
    return VisibilityGridGenerator::Generate();
}

}
