#include "tools/art/picture/picture_importer.h"

#include "engine/assets/importer.h"
#include "engine/assets/payload_files.h"
#include "engine/base/numbers.h"
#include "engine/render/import/png_importer.h"
#include "engine/render/jpeg_file.h"
#include "engine/render/png_file.h"
#include "engine/render/texture_payload.h"
#include "engine/render/video_clip.h"
#include "tools/art/picture/studio.h"

#include <algorithm>
#include <cstring>
#include <model_makers.h>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr float pixelsPerUnit = 2; // as the sprites of SVG files

void GiveSprite(SourceFile& source, const std::string& address, const PictureText& text)
{
    source.Give(address, ContentKind::Asset,
                JsonValue::Object{{"$type", "Sprite"},
                                  {"Payload", PayloadPath(address)},
                                  {"Area", JsonValue::Array{0, 0, text.Width, text.Height}},
                                  {"PixelsPerUnit", pixelsPerUnit}});
    auto draw = [=](Bake& bake) {
        const auto shot = Studio(bake.Content(), text).Take(0);
        WriteTexturePayload(bake, address, shot.Width, shot.Height, shot.Pixels);
    };
    source.AddBake({draw, BakeThread::Main, Studio::NeedsOf(text)});
}

void GiveVideoClip(SourceFile& source, const std::string& address, const PictureText& text, int frameCount)
{
    source.Give(address, ContentKind::Asset,
                JsonValue::Object{{"$type", "VideoClip"},
                                  {"Payload", PayloadPath(address)},
                                  {"Width", text.Width},
                                  {"Height", text.Height},
                                  {"FrameCount", frameCount},
                                  {"Rate", text.Rate}});
}

void GiveDrawnFilm(SourceFile& source, const std::string& address, const PictureText& text)
{
    const int count = std::max(RoundTo<int>(text.Seconds * float(text.Rate)), 1);
    GiveVideoClip(source, address, text, count);
    auto draw = [=](Bake& bake) {
        Studio studio(bake.Content(), text);
        std::vector<std::string> frames;
        while (std::ssize(frames) < count)
        {
            auto shot = studio.Take(double(frames.size()) / text.Rate);
            frames.push_back(WriteJpeg({shot.Width, shot.Height, std::move(shot.Pixels)}));
        }
        bake.WritePayload(PayloadPath(address), VideoClip::Encode(frames));
    };
    source.AddBake({draw, BakeThread::Main, Studio::NeedsOf(text)});
}

// "9.png" comes before "10.png".
std::vector<std::string> FramePaths(const SourceFile& source, const std::string& folder)
{
    std::vector<std::string> paths;
    std::ranges::copy_if(source.Paths(), std::back_inserter(paths),
                         [&](auto& path) { return path.starts_with(folder) && path.ends_with(".png"); });
    std::ranges::stable_sort(paths, {}, &std::string::size);
    return paths;
}

std::string AsJpeg(const std::string& pngFile)
{
    const auto png = ReadPng(pngFile);
    JpegPicture picture{png.Width, png.Height, std::vector<Color32>(png.Pixels.size() / sizeof(Color32))};
    std::memcpy(picture.Pixels.data(), png.Pixels.data(), png.Pixels.size());
    return WriteJpeg(picture);
}

void GiveFilmOfFiles(SourceFile& source, const std::string& address, const PictureText& text)
{
    const auto folder = address + FilmFolderEnding;
    std::vector<std::string> files;
    for (auto& path : FramePaths(source, folder))
    {
        const auto size = ReadPngSize(files.emplace_back(*source.Include(path)));
        if (size.Width != text.Width || size.Height != text.Height)
            source.Report(path, 0, "the size of its film",
                          std::to_string(size.Width) + " x " + std::to_string(size.Height));
    }
    if (files.empty())
        source.Report(source.Path(), 0, "numbered PNG files in " + folder, "none");

    GiveVideoClip(source, address, text, int(files.size()));
    source.AddBake({[address, files = std::move(files)](Bake& bake) {
        std::vector<std::string> frames;
        std::ranges::transform(files, std::back_inserter(frames), AsJpeg);
        bake.WritePayload(PayloadPath(address), VideoClip::Encode(frames));
    }});
}

}

void GivePicture(SourceFile& source, const std::string& address, const PictureText& text)
{
    (text.IsOfFiles ? GiveFilmOfFiles : text.IsFilm() ? GiveDrawnFilm : GiveSprite)(source, address, text);
}

void RegisterPictureImporter()
{
    Importers::Add({".picture", modelMakers,
                    [](SourceFile& source) { GivePicture(source, source.Address(), ReadPictureText(source)); }});
}

}
