#pragma once

#include "engine/render/render_pass.h"
#include "engine/render/renderer.h"

namespace Lib::Engine
{

// The pieces of the renderers that a camera or its shadow map took. A pass may destroy what they name, so they hold
// references.
class DrawList final : public ICulledRenderers, private IRendererPieces
{
public:
    struct Piece
    {
        Ref<Renderer> Owner;
        Ref<Mesh> Shape;
        Ref<Material> Surface;
        Matrix4 ToWorld;
        int SubMesh;
        int Layer;
        int Queue;
        Bounds Room;    // in the world
        float Distance; // along the view

        bool operator==(const Piece&) const = default;
    };

    // In place of those before; it keeps their memory.
    void Gather(const Camera& camera, const Frustum& room, std::span<const Ref<Renderer>> renderers);

    std::span<const Piece> Pieces() const { return _pieces; }

    void Draw(const RendererSelection& selection) override;

private:
    const Camera& Viewer() const override { return *_camera; }
    bool Sees(const Bounds& worldBounds) const override { return _room.Touches(worldBounds); }
    void Add(Mesh& mesh, const Matrix4& toWorld) override;

    void Select(const RendererSelection& selection);

    // By a thing of none of these layers. The ground is too level to hide anybody.
    bool MayBeHidden(const Piece& piece, const LayerSet& layers) const;

    void SetOtherCamera(const RendererSelection& selection) const;
    static void DrawPieces(std::span<const Piece* const> pieces, const RendererSelection& selection);
    static void DrawPiece(const Piece& piece, const RendererSelection& selection);

    Ref<const Camera> _camera;
    Frustum _room;
    Vector3 _forward{};
    Renderer* _asked = nullptr;

    std::vector<Piece> _pieces;
    std::vector<const Piece*> _selected;
};

}
