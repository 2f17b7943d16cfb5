#pragma once

#include "engine/assets/asset.h"
#include "engine/base/color.h"

namespace Lib::Engine
{

// What lies under letters. Measures are parts of the font size.
class TextMaterial : public Asset
{
public:
    float Outline = 0;
    float Drop = 0; // the outline once more, so much lower
    Engine::Color Color = Engine::Color::Black();

    static void Describe(TypeBuilder<TextMaterial>& type);
};

}
