#pragma once

#include "engine/base/color.h"
#include "engine/base/function_ref.h"
#include "engine/render/png_file.h"
#include "tools/level/outline.h"

namespace App::Level
{

using Lib::Engine::Color;

Color Mixed(Color from, Color to, float share);

// A picture of a piece of the world from above, north up. All measures are those of the world.
class Canvas
{
public:
    Canvas(Vector2 lower, Vector2 size, float pixelsPerUnit, Color background);

    float PixelSize() const { return _pixelSize; }

    // Lays a colour for each pixel's centre over what is there, by its alpha.
    void Paint(Vector2 lower, Vector2 upper, Lib::Engine::FunctionRef<Color(Vector2)> colourAt);

    // with smooth edges
    void Fill(const Outline& outline, Color colour);
    void Stroke(const Outline& outline, Color colour);

    const Lib::Engine::PngPicture& Picture() const { return _picture; }

private:
    void Draw(const Outline& outline, Color colour, bool isFilled);

    Vector2 _lower;
    float _pixelSize;
    Lib::Engine::PngPicture _picture;
};

}
