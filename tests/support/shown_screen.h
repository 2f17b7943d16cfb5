#pragma once

#include <string_view>

namespace Lib::Engine
{

class SceneNode;

// Gives the localization the content's languages, and chooses one by its name. Another name is an ArgumentError.
void SpeakLanguage(std::string_view name);

// Puts Kit/Backdrop under all other canvases, and answers the root of its own.
SceneNode& ShowBackdrop();

enum class ScreenComponents
{
    All,
    OfTheEngine // and those of localization: the screen needs no server, and shows its authored samples
};

// Copies a blueprint whose root has a rectangle into the active scene: onto a new canvas, unless it has its own.
SceneNode& ShowScreen(const SceneNode& blueprint, ScreenComponents running = ScreenComponents::All);

}
