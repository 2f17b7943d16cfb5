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

// Changes how such an object looks, now and whenever it comes back. A link that names nothing changes nothing.
class IStreamedObjects
{
public:
    virtual ~IStreamedObjects() = default;
    virtual void SetActive(const StreamingObjectLink& link, bool isActive) = 0;
    virtual void SetCastsShadows(const StreamingObjectLink& link, bool castsShadows) = 0;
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

    // From outside the roof is seen and the door casts a shadow; from inside neither, but the interior.
    void ShowRoof() { SetOpen(false); }
    void HideRoof() { SetOpen(true); }
    bool IsOpen() const { return _isOpen; }

    // It is open while more have entered than left.
    void OnPlayerEntered();
    void OnPlayerExited();

    // From now on the links count. It keeps its look.
    void EnableGeneratedTerrainMode();

    // For who builds one by hand: takes the children "Roof", "Interior" and "Door", and the roof colliders below it.
    void Reset();
    // Logs each building that has no inside.
    static void CheckAllInsidesColliders();

    // By x, then z, behind one empty entry: a building's index is its id on the server and on every client.
    static std::vector<BuildingView*> GetAllBuildingsWithPersistentOrder();

    static void Describe(Lib::Engine::TypeBuilder<BuildingView>& type);

private:
    void OnStarted() override { SetOpen(_isOpen); }
    void SetOpen(bool isOpen);
    void SwitchStreamedParts();

    bool _generatedTerrainMode = false;

    bool _isOpen = false;
    std::int32_t _enterCounter = 0;
    Ref<IStreamedObjects> _streamedObjects;
};

}
