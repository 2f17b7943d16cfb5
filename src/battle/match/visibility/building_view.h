#pragma once

#include "engine/physics2d/scene_collider3d.h"
#include "engine/scene/scene_behaviour.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Lib::Engine
{
class MeshRenderer;
}

namespace App::Client::Battle::Views::Buildings
{

// Marks a node whose colliders cover the ground from which one sees into a building.
class RoofCollider final : public Lib::Engine::Component
{
public:
    static void Describe(Lib::Engine::TypeBuilder<RoofCollider>& type);
};

// The bake of the visibility grid puts it on the colliders of a building.
class BuildingViewId final : public Lib::Engine::Component
{
public:
    std::uint16_t Id = 0;

    static void Describe(Lib::Engine::TypeBuilder<BuildingViewId>& type);
};

// Names an object of the map that exists only while the camera is near.
struct StreamingObjectLink
{
    // its cell's column and row, and its place in the cell
    std::array<std::int32_t, 3> Link{};
    bool HasValue = false;

    static void Describe(Lib::Engine::TypeBuilder<StreamingObjectLink>& type);
};

// A building that fighters can enter and hide in.
class BuildingView final : public Lib::Engine::SceneBehaviour
{
public:
    template <class T>
    using Ref = Lib::Engine::Ref<T>;

    Ref<Lib::Engine::SceneNode> Roof;
    Ref<Lib::Engine::SceneNode> Interior;
    Ref<Lib::Engine::MeshRenderer> DoorRenderer;

    std::vector<Ref<RoofCollider>> RoofColliders;
    std::vector<Ref<Lib::Engine::SceneCollider3D>> InsidesColliders;

    // in generated-terrain mode, instead of the first three
    std::vector<StreamingObjectLink> RoofLinks;
    std::vector<StreamingObjectLink> InteriorLinks;
    std::vector<StreamingObjectLink> DoorLinks;

    // By x, then z, behind one empty entry: a building's index is its id on the server and on every client.
    static std::vector<BuildingView*> GetAllBuildingsWithPersistentOrder();

    static void Describe(Lib::Engine::TypeBuilder<BuildingView>& type);

private:
    bool _generatedTerrainMode = false;
};

}
