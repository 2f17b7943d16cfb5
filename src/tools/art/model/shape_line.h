#pragma once

#include "tools/art/model/shape.h"
#include "tools/art/text/words.h"

#include <random>

namespace Lib::Art
{

inline constexpr std::string_view ShapeWords = "ball box rock limb ring lathe plate cut keep";

// What a part's line says about all its shapes.
struct ShapeDefaults
{
    std::string Bone;
    bool IsMirrored = false;
};

bool IsShapeLine(const Words& line);

// The shape of a line with all its copies.
std::vector<Shape> ReadShapeLine(Words& line, const ShapeDefaults& defaults, std::mt19937& random);

}
