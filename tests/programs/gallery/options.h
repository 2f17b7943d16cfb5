#pragma once

#include "engine/assets/json.h"
#include "tools/art/picture/stage.h"

#include <glm/ext/vector_int2.hpp>

#include <optional>
#include <span>
#include <string>
#include <vector>

namespace Gallery
{

using namespace Lib::Art;
using namespace Lib::Engine;

using PixelSize = glm::ivec2;
inline constexpr PixelSize WholeScreen{1280, 720};
inline constexpr PixelSize SmallCell{400, 400};

// A value for an animator's parameter, from a moment on.
struct Cue
{
    double Time;
    std::string Parameter;
    float Value;
};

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
    std::string Look; // a shader of Shaders/Looks/
    float LookShare = 0.5f;
    bool PrintsStatistics = false;
    std::string Language = "English";
    bool IsSurvey = false;
    std::string Build; // built content that is used as it is; empty: the game's own, brought up to date first

    std::vector<std::string> Wear;
    std::string Dye;
    bool ShowsSprings = false;
    std::vector<std::string> Clips; // a row of the sheet for each
    std::vector<Cue> Cues;          // in order of time

    // An ArgumentError says what is wrong.
    static Options Parse(std::span<const char* const> arguments);
};

}
