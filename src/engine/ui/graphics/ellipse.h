#pragma once

#include "engine/ui/canvas/graphic.h"

namespace Lib::Engine
{

enum class EllipseShape
{
    Disc,
    Ring,   // inside the rim, as thick at every size
    Outside // all else, as far as masks let it
};

void Describe(EnumBuilder<EllipseShape>& values);

// The ellipse that touches the sides of its rectangle, smooth at every size.
class Ellipse : public Graphic
{
public:
    Rect Reach() const override;

    static void Describe(TypeBuilder<Ellipse>& type);

protected:
    void FillMesh(MeshBuilder& mesh) override;

private:
    EllipseShape _shape = EllipseShape::Disc;
    float _thickness = 4; // of a ring, in units
};

}
