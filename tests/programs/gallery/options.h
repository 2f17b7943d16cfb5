#pragma once

#include "engine/assets/json.h"
#include "tools/art/picture/stage.h"

#include <glm/ext/vector_int2.hpp>

#include <optional>
#include <string>
#include <vector>

namespace Gallery
{

using namespace Lib::Art;
using namespace Lib::Engine;

using PixelSize = glm::ivec2;
inline constexpr PixelSize WholeScreen{1280, 720};
inline constexpr PixelSize SmallCell{400, 400};

struct Options
{
    std::vector<std::string> Addresses; // or folders
    std::string Output;                 // empty: a window
    std::optional<PixelSize> Size;      // of one picture
    std::string Tier = "Low";
    View Stage = View::Battle;
    double At = 0;
    int Frames = 1;
    int Turns = 1;
    JsonValue::Object Sets;
    bool PrintsStatistics = false;
    std::string Language = "English";
    bool IsSurvey = false;

    // An ArgumentError says what is wrong.
    static Options Parse(const std::vector<std::string>& arguments);
};

}
