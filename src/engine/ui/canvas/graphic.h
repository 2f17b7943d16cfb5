#pragma once

#include "engine/base/color.h"
#include "engine/render/material.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/canvas/mesh_builder.h"

#include <cstdint>

namespace Lib::Engine
{

// Changes the mesh of its node's graphic, after that has filled it.
class IMeshEffect
{
public:
    virtual void ChangeMesh(MeshBuilder& mesh, const Rect& area) const = 0;

protected:
    ~IMeshEffect() = default;
};

// Something that a canvas draws in the rectangle of its node, and that may take hits there.
//
// Its mesh is built when it is about to be drawn, so never on a server, and again only after MarkMesh, for another
// rectangle or at another scale of the canvas. Files and animators write members directly and then run the AfterLoad
// steps: here that marks the mesh.
class Graphic : public SceneBehaviour, public IRectListener
{
public:
    const Color& GetColor() const { return _color; }
    void SetColor(const Color& color);

    // None stands for the shader "UI/Default". It is used as it is, also under masks: a value set on it shows at once.
    Ref<Material> GetMaterial() const { return _material; }
    void SetMaterial(Ref<Material> material) { _material = material; }

    bool TakesHits() const { return _takesHits; }
    void SetTakesHits(bool takesHits) { _takesHits = takesHits; }

    // Widens the hit area on every side, in units.
    float HitPadding() const { return _hitPadding; }

    // A promise that it hides all of its rectangle. While that covers the screen at full alpha, nothing under it is
    // drawn, not even by cameras.
    bool IsOpaque() const { return _isOpaque; }

    // A second colour, which multiplies the first and costs no mesh. A fade runs on real time from the present value
    // and replaces the one before; with 0 seconds it arrives at once.
    Color FadeColor() const;
    void CrossFadeColor(const Color& target, float seconds);
    void CrossFadeAlpha(float target, float seconds);

    void MarkMesh() { _isMeshMarked = true; }

    // For when a shared texture was filled anew. It may be called from FillMesh: all that shows is then built again
    // before the frame is drawn.
    static void MarkAllMeshes();

    // Builds it if that is due.
    const MeshBuilder& CurrentMesh();

    // Another one with each mesh that any graphic builds.
    std::uint64_t MeshNumber() const { return _meshNumber; }

    // Meshes up to this number are older than the last MarkAllMeshes.
    static std::uint64_t OutdatedMeshNumber();

    // Around all that it may draw, in its own space. Graphics far from mask and screen build no mesh.
    virtual Rect Reach() const;

    static void Describe(TypeBuilder<Graphic>& type);

protected:
    // Fills an empty builder; this one with the plain rectangle. It must change no nodes.
    virtual void FillMesh(MeshBuilder& mesh);

    // Both mark the layout where the graphic is a layout element.
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void MarkLayoutIfElement();

    Color _color = Color::White();
    Ref<Material> _material;
    bool _takesHits = false;
    bool _isOpaque = false;
    float _hitPadding = 0;

    Color _fadeFrom = Color::White();
    Color _fadeTo = Color::White();
    double _fadeStart = 0;
    float _fadeSeconds = 0;

    MeshBuilder _mesh;
    bool _isMeshMarked = true;
    std::uint64_t _meshNumber = 0;
    Rect _meshArea;
    float _meshScale = 0;
};

}
