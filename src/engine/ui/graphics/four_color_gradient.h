/*
 * Holds four corner colours and applies them as a mesh effect, marking the node's graphic when
 * they change or the effect goes on or off.
 */
#pragma once

#include "engine/ui/canvas/graphic.h"

namespace Lib::Engine
{

// Multiplies the colours of the rectangle's corners into the graphic of its node.
class FourColorGradient final : public SceneBehaviour, public IMeshEffect
{
public:
    struct Corners
    {
        // White on all corners leaves the mesh's colours as they are.
        Color TopLeft = Color::White();
        Color TopRight = Color::White();
        Color BottomLeft = Color::White();
        Color BottomRight = Color::White();

        bool operator==(const Corners&) const = default;

        static void Describe(TypeBuilder<Corners>& type);
    };

    const Corners& Colors() const { return _colors; }
    void SetColors(const Corners& colors);

    void ChangeMesh(MeshBuilder& mesh, const Rect& area) const override;

    static void Describe(TypeBuilder<FourColorGradient>& type);

private:
    void OnEnabled() override { MarkGraphic(); }
    // Without this mark the graphic would keep its tinted mesh.
    void OnDisabled() override { MarkGraphic(); }
    void MarkGraphic();

    Corners _colors;
};

}
