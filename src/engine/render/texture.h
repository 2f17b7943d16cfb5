#pragma once

#include "engine/assets/asset.h"

namespace Lib::Engine
{

// A picture on the graphics device, to read from or to draw into.
class Texture : public Asset
{
public:
    static void Describe(TypeBuilder<Texture>& type);
};

}
