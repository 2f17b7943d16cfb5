#pragma once

#include "engine/assets/asset.h"

namespace Lib::Engine
{

// How a surface is drawn: a shader with its values.
class Material : public Asset
{
public:
    static void Describe(TypeBuilder<Material>& type);
};

}
