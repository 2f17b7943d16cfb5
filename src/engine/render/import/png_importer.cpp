#include "engine/render/import/png_importer.h"

#include "engine/assets/importer.h"
#include "engine/render/png_file.h"
#include "engine/render/texture_payload.h"

#include <render_makers.h>

namespace Lib::Engine
{

static std::vector<Color32> PixelsOf(const PngPicture& picture, bool isData)
{
    std::vector<Color32> pixels(picture.Pixels.size() / 4);
    for (std::size_t i = 0; i < pixels.size(); ++i)
    {
        const auto* parts = &picture.Pixels[i * 4];
        const int factor = isData ? 255 : parts[3];
        auto scaled = [&](int part) { return static_cast<std::uint8_t>((parts[part] * factor + 127) / 255); };
        pixels[i] = {scaled(0), scaled(1), scaled(2), parts[3]};
    }
    return pixels;
}

static void DescribePng(SourceFile& source)
{
    if (source.Path().contains(FilmFolderEnding))
        return;
    TextureSettings settings;
    source.ReadSettings(settings);
    const auto size = ReadPngSize(source.Bytes());
    GiveTexture(source, source.Address(), size.Width, size.Height, settings);
    source.AddBake({[settings, address = source.Address(), bytes = source.Bytes()](Bake& bake) {
        const auto picture = ReadPng(bytes);
        WriteTexturePayload(bake, address, picture.Width, picture.Height, PixelsOf(picture, settings.IsData));
    }});
}

void RegisterPngImporter() { Importers::Add({.Ending = ".png", .Makers = renderMakers, .Describe = DescribePng}); }

}
