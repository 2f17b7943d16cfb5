#pragma once

#include "engine/scene/component.h"

namespace Lib::Engine
{

// Clips drawing and hits of all below its node to the node's rectangle. Nested ones intersect.
class RectMask final : public Component
{
public:
    static void Describe(TypeBuilder<RectMask>& type);
};

// Clips all below its node to where the picture of the node's graphic is more than half opaque, and hits to the node's
// rectangle. It costs two more draws, and its edge is not smooth.
class Mask final : public Component
{
public:
    bool ShowsGraphic = true;

    static void Describe(TypeBuilder<Mask>& type);
};

}
