#pragma once

#include "engine/scene/component.h"

#include <string>

namespace Lib::Engine
{

// Tells the picture checks that all below its node may overlap, leave the screen and be covered: floating texts,
// panels that follow fighters, a menu that slides out.
class Unchecked final : public Component
{
public:
    std::string Reason;

    static void Describe(TypeBuilder<Unchecked>& type);
};

}
