/*
 * Surrounds a rectangle with four box colliders that fill the rest of the map. LayOut compares the
 * node's position and the size with those of its last run and returns early when nothing has
 * changed and all boxes are there. Otherwise it makes the boxes anew if one is missing, then moves
 * and scales them.
 */
#include "battle/match/ground/playable_area.h"

#include "battle/abilities/contacts/zarvik_collider.h"
#include "battle/match/ground/jps_constants.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scenes.h"
#include "engine_support/scene/layer_holder.h"

namespace Lib::Engine::Pathfinding
{

static constexpr std::size_t WallCount = 4;

// Compares the squared length, so a change shorter than 0.00001 counts as none.
static bool HasChanged(auto change) { return glm::dot(change, change) >= 1e-10f; }

// Takes a box with sides of 1 around its origin, so the scale is the size and the position is the
// middle.
static void Cover(SceneCollider3D& unitBox, Vector2 lower, Vector2 size)
{
    unitBox.GetTransform().SetLocalScale({size.x, 1, size.y});
    unitBox.GetTransform().SetPosition(Mathematics::VectorExtension::To3D(lower + size / 2.0f));
}

void PlayableArea::LayOut()
{
    const Vector3 position = GetTransform().Position();
    if (!HasChanged(position - _previousPosition) && !HasChanged(_size - _previousSize) && !NeedToRecreateColliders())
        return;
    _previousPosition = position;
    _previousSize = _size;
    EnsureColliders();

    const Vector2 map = Vector2(JPSConstants::GRID_MAP_SIZE) * JPSConstants::CELL_SIZE;
    const Vector2 centre = Mathematics::VectorExtension::To2D(position);
    const Vector2 lower = centre - _size / 2.0f, upper = centre + _size / 2.0f;
    // The first two span the map's width, the others only the height between them, so none
    // overlap. On the map of 1200 x 1200, an area of 200 x 100 around (600, 600) gets two boxes of
    // 1200 x 550 and two of 500 x 100. The area must lie within the map, or a size turns negative.
    Cover(*_colliders[0], {0, 0}, {map.x, lower.y});
    Cover(*_colliders[1], {0, upper.y}, {map.x, map.y - upper.y});
    Cover(*_colliders[2], {0, lower.y}, {lower.x, _size.y});
    Cover(*_colliders[3], {upper.x, lower.y}, {map.x - upper.x, _size.y});
}

bool PlayableArea::NeedToRecreateColliders() const
{
    return _colliders.size() != WallCount || std::ranges::any_of(_colliders, [](auto& wall) { return !wall; });
}

void PlayableArea::EnsureColliders()
{
    if (!NeedToRecreateColliders())
        return;

    // Takes the colliders found at the children, whoever made them, so keep no others there. They
    // are destroyed after the walk, which would otherwise change the list it runs over.
    std::vector<SceneCollider3D*> remains;
    for (auto& child : Node().Children())
        child->FindComponents(remains);
    for (auto* wall : remains)
        DestroyNow(wall->Node());

    _colliders.clear();
    while (_colliders.size() < WallCount)
        _colliders.push_back(CreateBoxCollider());
}

Ref<SceneCollider3D> PlayableArea::CreateBoxCollider()
{
    SceneNode& wall = MakeNode("BakedGraphBorderCollider", &Node());
    wall.SetLayer(LayerHolder::STATIC_OBSTACLES_LAYER);
    wall.SetHidden(true);
    wall.AddComponent<Mechanic::Battle::Impl::Shared::ZarvikCollider>();
    return wall.AddComponent<SceneCollider3D>();
}

void PlayableArea::Describe(TypeBuilder<PlayableArea>& type)
{
    type.Define<Component>({
        FIELD(_size),
        FIELD(_previousPosition),
        FIELD(_previousSize),
        FIELD(_colliders),
    });
}

}
