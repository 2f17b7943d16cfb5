#pragma once

#include "engine/assets/baked_asset.h"
#include "engine/render/color32.h"

#include <memory>
#include <span>
#include <vector>

namespace Lib::Engine
{

namespace Gl
{
class Surface;
}

struct TextureSettings
{
    bool Repeats = false; // else it is clamped at its rim
    bool IsSmooth = true;
    int MipLevels = 1;   // at most so many; 0 for all
    bool IsData = false; // not a colour, so not premultiplied by its alpha

    bool operator==(const TextureSettings&) const = default;

    static void Describe(TypeBuilder<TextureSettings>& type);
};

// Pixels from the bottom left corner of a picture.
struct PixelArea
{
    int X = 0;
    int Y = 0;
    int Width = 0;
    int Height = 0;

    bool operator==(const PixelArea&) const = default;
};

// A picture on the graphics device. Its first row is the bottom one, and colours are premultiplied by alpha. Without a
// device it knows only its size and settings.
class Texture : public BakedAsset
{
public:
    Texture();
    ~Texture() override;

    int Width() const { return _width; }
    int Height() const { return _height; }
    const TextureSettings& Settings() const { return _settings; }

    // New contents; without pixels they are transparent. A size of 0 or above the device's limit, or another number of
    // pixels, is an ArgumentError, and the old contents stay.
    void Create(int width, int height, std::span<const Color32> pixels = {}, const TextureSettings& settings = {});

    // The same, but its pixels are unknown until they are set.
    void Reserve(int width, int height, const TextureSettings& settings);

    // Replaces a part. One that reaches outside, or another number of pixels, is an ArgumentError.
    void SetPixels(const PixelArea& area, std::span<const Color32> pixels);

    // Waits for the device: not for every frame. Empty when nothing is there.
    std::vector<Color32> ReadPixels();

    // For the renderer. Waits for its payload; none when it has no contents on a device.
    Gl::Surface* OnDevice();

    static void Describe(TypeBuilder<Texture>& type);

protected:
    void Replace(int width, int height, const TextureSettings& settings, std::unique_ptr<Gl::Surface> surface);
    static void RequireSize(int width, int height);

private:
    Decoder PayloadDecoder() const override;
    void TakePayload(std::any decoded) override;
    void DropPayload() override;

    int _width = 0;
    int _height = 0;
    TextureSettings _settings;
    std::unique_ptr<Gl::Surface> _surface;
};

}
