#pragma once

#include "engine/assets/asset.h"

namespace Lib::Engine
{

// The program by which surfaces are drawn.
class Shader : public Asset
{
public:
    static void Describe(TypeBuilder<Shader>& type);
};

}
