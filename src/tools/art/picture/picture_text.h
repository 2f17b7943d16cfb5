#pragma once

#include "engine/base/color.h"
#include "tools/art/picture/stage.h"
#include "tools/art/text/words.h"

#include <optional>

namespace Lib::Engine
{
class SourceFile;
}

namespace Lib::Art
{

// A .picture file, or a model's line `icon`. docs/art.md has the language.
struct PictureText
{
    struct CameraPlace
    {
        Engine::Vector3 Position;
        Engine::Vector3 Target;
        std::optional<float> FieldOfView;
    };

    std::string Shown; // a blueprint or scene; empty for a film of PNG files
    View Stage = View::Menu;
    Engine::Vector3 Turn{0};           // yaw, pitch and roll
    std::vector<Engine::Color> Dye;    // none or three
    std::optional<CameraPlace> Camera; // else the scene's, or the stage's aimed at the blueprint
    float FilledShare = 0;             // above 0 the camera closes in until what it sees fills so much
    bool HasEdge = false;

    int Width = 256;
    int Height = 256;
    float Moment = 0;

    float Seconds = 0; // above 0 it is a film
    int Rate = 15;
    bool IsOfFiles = false;

    bool IsFilm() const { return Seconds > 0 || IsOfFiles; }
};

// Faults go to the source.
PictureText ReadPictureText(Engine::SourceFile& source);

// What follows the word `icon`.
PictureText ReadIconLine(Words& line);

}
