/*
 * Keeps a picture's size and settings, and its pixels in a surface when a device is open. Create
 * and Reserve check their arguments and then exchange everything at once through Replace. A baked
 * texture starts without a surface: OnDevice asks for the payload, and TakePayload passes the
 * decoded pixels to Create. DropPayload gives up the surface alone, so the size and settings are
 * there to load it again.
 */
#include "engine/render/texture.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/render/gl/context.h"
#include "engine/render/gl/surface.h"
#include "engine/render/texture_payload.h"

namespace Lib::Engine
{

static void RequireCount(std::span<const Color32> pixels, int width, int height)
{
    // Multiplied in 64 bits, as two large sides can exceed an int.
    if (std::ssize(pixels) != std::int64_t{width} * height)
        throw ArgumentError(Format("{0} pixels don't fill {1} x {2}.", pixels.size(), width, height), "pixels");
}

// Defined here because the header only declares Surface, and the unique_ptr needs the whole type
// to destroy it.
Texture::Texture() = default;
Texture::~Texture() = default;

void Texture::RequireSize(int width, int height)
{
    constexpr int largestWithoutDevice = 16384;
    const int largest = Gl::IsOpen() ? Gl::Info().LargestTextureSize : largestWithoutDevice;
    if (width < 1 || height < 1 || width > largest || height > largest)
        throw ArgumentError(Format("A texture is 1 to {0} pixels a side, not {1} x {2}.", largest, width, height));
}

void Texture::Replace(int width, int height, const TextureSettings& settings, std::unique_ptr<Gl::Surface> surface)
{
    _width = width;
    _height = height;
    _settings = settings;
    _surface = std::move(surface);
}

void Texture::Create(int width, int height, std::span<const Color32> pixels, const TextureSettings& settings)
{
    // Both checks come before Reserve, which lets go of the old contents. Reserve checks the size
    // again for those who call it directly.
    RequireSize(width, height);
    if (!pixels.empty())
        RequireCount(pixels, width, height);
    Reserve(width, height, settings);
    if (!_surface)
        return;

    // Reserved pixels are unknown, so without any given, zeros are uploaded. With pixels this
    // vector stays empty and costs nothing.
    const std::vector<Color32> transparent(pixels.empty() ? static_cast<std::size_t>(width) * height : 0);
    _surface->Upload({0, 0, width, height}, pixels.empty() ? transparent : pixels);
}

void Texture::Reserve(int width, int height, const TextureSettings& settings)
{
    RequireSize(width, height);
    // The surface is made before Replace begins, so if that throws, the old contents are still in
    // place.
    Replace(width, height, settings,
            Gl::IsOpen() ? std::make_unique<Gl::Surface>(Gl::SurfaceForm{width, height, settings}) : nullptr);
}

void Texture::SetPixels(const PixelArea& area, std::span<const Color32> pixels)
{
    // Compares with what is left beside X and Y, as a sum like X + Width could overflow. An area
    // of no pixels passes.
    if (area.X < 0 || area.Y < 0 || area.Width < 0 || area.Height < 0 || area.Width > _width - area.X ||
        area.Height > _height - area.Y)
        throw ArgumentError("The area reaches out of the texture.", "area");
    RequireCount(pixels, area.Width, area.Height);
    // Without a device the arguments are still checked, but the pixels go nowhere.
    if (auto* surface = OnDevice())
        surface->Upload(area, pixels);
}

std::vector<Color32> Texture::ReadPixels()
{
    auto* surface = OnDevice();
    return surface ? surface->Read() : std::vector<Color32>();
}

Gl::Surface* Texture::OnDevice()
{
    // May still be none afterwards, as Reserve makes no surface while no device is open; callers
    // have to check.
    if (!_surface)
        BringPayload(true);
    return _surface.get();
}

BakedAsset::Decoder Texture::PayloadDecoder() const
{
    // Copies the size, so the decoder doesn't need the texture when it runs.
    return [width = _width, height = _height](std::string bytes) { return ReadTexturePayload(bytes, width, height); };
}

void Texture::TakePayload(std::any decoded)
{
    // Pixels that don't fill the stored size are an ArgumentError from Create.
    Create(_width, _height, std::any_cast<std::vector<Color32>&>(decoded), _settings);
}

void Texture::DropPayload() { _surface.reset(); }

void TextureSettings::Describe(TypeBuilder<TextureSettings>& type)
{
    type.Define({FIELD(Repeats), FIELD(IsSmooth), FIELD(MipLevels), FIELD(IsData)});
}

void Texture::Describe(TypeBuilder<Texture>& type)
{
    type.Define<BakedAsset>({
        FIELD(_width, .Json = "Width"),
        FIELD(_height, .Json = "Height"),
        FIELD(_settings, .Json = "Settings"),
    });
}

}
