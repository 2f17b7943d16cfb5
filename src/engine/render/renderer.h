#pragma once

#include "engine/render/bounds.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/scene/component.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Lib::Engine
{

class Camera;

// Takes what a renderer wants drawn for one camera, or for that camera's shadow map.
class IRendererPieces
{
public:
    virtual const Camera& Viewer() const = 0;

    // for renderers that cull their own pieces
    virtual bool Sees(const Bounds& worldBounds) const = 0;

    // Sub-mesh n is drawn with material n, and the last one again with each further material. The mesh is read when
    // the camera draws.
    virtual void Add(Mesh& mesh, const Matrix4& toWorld) = 0;

protected:
    ~IRendererPieces() = default;
};

// The base of all that cameras draw. It is drawn while it is on and its node's layer is in the camera's mask; while it
// is off it costs nothing.
class Renderer : public Component
{
public:
    bool CastsShadows = true;

    // It looks the same in each frame, as long as it stays where it is. Beside what moves, a camera that stands keeps
    // its picture of such things.
    bool IsStill = false;

    // Above 0 a soft dark disc lies on the ground below it, whenever a camera draws it.
    float BlobRadius = 0;

    ~Renderer() override;

    // Those that other renderers use too. A copy of the node gets these.
    std::span<const Ref<Material>> SharedMaterials() const { return _sharedMaterials; }
    Ref<Material> SharedMaterial() const { return _sharedMaterials.empty() ? nullptr : _sharedMaterials.front(); }

    // Ends the own material in the slot. The list grows as needed.
    void SetSharedMaterial(Ref<Material> material, int slot = 0);

    // Those of this renderer alone. The first read copies the shared ones, later ones give the same objects; from then
    // on these are drawn. They end with the renderer.
    std::span<const Ref<Material>> OwnMaterials();
    Ref<Material> OwnMaterial();

    // what is drawn in a slot: the own one if there is one
    Material* MaterialInUse(int slot) const;

    // It outlasts a change of shader or material.
    const PropertyBlock& Block() const { return _block; }
    void SetBlock(const PropertyBlock& block) { _block = block; }

    // A camera or its shadow map took it when the cameras last looked.
    bool IsVisible() const;

    virtual Bounds WorldBounds() const = 0;

    static void Describe(TypeBuilder<Renderer>& type);

protected:
    // Who overrides it calls this one too.
    void OnSwitched(bool isOn) override;

private:
    friend class Culling;

    // Once in each frame in which it is visible, before anything is drawn: the time to pose and skin. It may move
    // nodes, and must switch none.
    virtual void OnSeen() {}

    // False while its meshes are on their way; it asks for them then, and is not drawn.
    virtual bool IsReady() { return true; }

    // Just before each camera that took it draws, and again for that camera's shadow map.
    virtual void AddPieces(IRendererPieces& pieces) = 0;

    std::vector<Ref<Material>> _sharedMaterials;
    std::vector<std::unique_ptr<Material>> _ownMaterials; // by slot, with gaps
    std::vector<Ref<Material>> _ownReferences;
    PropertyBlock _block;

    int _placeInList = -1; // among those that are on
    std::uint64_t _seenInRound = 0;
};

}
