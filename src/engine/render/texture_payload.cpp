/*
 * A texture is handed over in two halves: a described asset with its size, settings and payload
 * path, and a payload with the size and then the raw pixels. PayloadPath ties the halves together,
 * so both writers need the same address, width and height for one texture. The reader is given the
 * described size and holds it against the one in the payload, so that pixels of another shape are
 * refused, not misread.
 */
#include "engine/render/texture_payload.h"

#include "engine/assets/importer.h"
#include "engine/assets/payload_files.h"
#include "engine/base/error.h"

#include <cstring>

namespace Lib::Engine
{

// the width and the height stand before the pixels
using Size = std::array<std::int32_t, 2>;

void GiveTexture(SourceFile& source, const std::string& address, int width, int height, const TextureSettings& settings)
{
    source.Give(address, ContentKind::Asset,
                JsonValue::Object{{"$type", "Texture"},
                                  {"Payload", PayloadPath(address)},
                                  {"Width", std::int64_t{width}},
                                  {"Height", std::int64_t{height}},
                                  {"Settings", JsonValue::Object{{"Repeats", settings.Repeats},
                                                                 {"IsSmooth", settings.IsSmooth},
                                                                 {"MipLevels", std::int64_t{settings.MipLevels}},
                                                                 {"IsData", settings.IsData}}}});
}

void WriteTexturePayload(Bake& bake, std::string_view address, int width, int height, std::span<const Color32> pixels)
{
    const Size size{width, height};
    std::string bytes(reinterpret_cast<const char*>(&size), sizeof size);
    bytes.append(reinterpret_cast<const char*>(pixels.data()), pixels.size_bytes());
    bake.WritePayload(PayloadPath(address), bytes);
}

std::vector<Color32> ReadTexturePayload(std::string_view bytes, int width, int height)
{
    const Size size{width, height};
    // Widened before the multiplication, so that large sizes don't overflow an int. Negative ones
    // give nonsense here, but the signs are tested before the count is used.
    const auto count = static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
    // A texture of 2 by 3 needs 8 bytes of size and 6 pixels. The length is compared before
    // memcmp, which would otherwise read past the end of a short payload.
    if (width <= 0 || height <= 0 || bytes.size() != sizeof size + count * sizeof(Color32) ||
        std::memcmp(bytes.data(), &size, sizeof size) != 0)
        throw FormatError("It has not the size of its texture.");

    std::vector<Color32> pixels(count);
    std::memcpy(pixels.data(), bytes.data() + sizeof size, count * sizeof(Color32));
    return pixels;
}

}
