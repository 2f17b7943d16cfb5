#pragma once

#include "engine/render/color32.h"

#include <string>
#include <vector>

namespace Lib::Engine
{

class Camera;

// After StartGraphicsMode: opens that mode's device and installs the loop's steps Renderers and Drawing. In the mode
// None it does nothing. It may be called again, as after ResetLoop. Throws a DeviceError.
void StartGraphics();

// For bakes that draw, in any mode: opens an off-screen device unless there is one. Throws a DeviceError.
void RequireGraphics();

bool HasGraphics();

// Empty without a device.
struct GraphicsInfo
{
    std::string Name;
    std::string Vendor;
    std::string Version;
    int LargestTextureSize = 0;
    int MostSamples = 0;
    bool ShadersReadTarget = false; // then the keyword READS_TARGET is on
};

const GraphicsInfo& CurrentGraphicsInfo();

// Culls and draws all cameras and overlays as they are now, outside the loop's steps.
void DrawFrameNow();

// What a camera of the screen sees now, with its shadows, and with alpha where its background has some. The screen
// itself is left alone. The bottom row comes first.
std::vector<Color32> TakePicture(const Camera& camera);

// The last frame of an off-screen device: opaque, of the screen's size, the bottom row first.
std::vector<Color32> ReadScreen();

// Waits until the device has done all that it was given.
void FinishDrawing();

}
