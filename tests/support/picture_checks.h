#pragma once

#include "engine/base/rect.h"
#include "engine/render/png_file.h"

#include <string>
#include <vector>

// What a person would object to in a screen. The checks read geometry, not stored pictures, and look at what is visible
// above the topmost graphic that blocks the whole screen. docs/interface.md lists the findings.

namespace Lib::Engine
{

struct Finding
{
    std::string Kind; // "cut text", "overlap", "off screen", "too small", "covered", "raw", "empty"
    std::string Node; // its path
    std::string File; // in which it stands; empty for what code has made
    std::string Reason;
    Rect Area; // in pixels

    std::string Text() const;
};

// Of the canvases as they are now, laid out. It needs no device.
std::vector<Finding> CheckPicture();

// The last frame of an off-screen device.
PngPicture ScreenPicture();

// Draws a red frame round each.
void FrameFindings(PngPicture& picture, const std::vector<Finding>& findings);

}
