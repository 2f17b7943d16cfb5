#include "engine_support/web_data/cached_web_image_provider.h"

#include "core/basis/hash_utils.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/loop/posted_work.h"
#include "engine/net/http_call.h"
#include "engine/render/jpeg_file.h"
#include "engine/render/png_file.h"

#include <fmt/format.h>

namespace Lib::Engine::WebData
{

namespace
{

using Picture = JpegPicture; // with premultiplied colours

constexpr int longestSide = 4096;
constexpr int redirectLimit = 5;

void LogFailure(std::string_view url, std::string_view failure)
{
    Logging::DebugLogger::LogError("Lib.Engine.WebData.CachedWebImageProvider",
                                   fmt::format("Error: '{}' when loading image '{}'", failure, url));
}

// What is no picture, or too large a one, is a FormatError.
Picture Decode(std::string_view bytes)
{
    if (!bytes.starts_with("\x89PNG"))
        return ReadJpeg(bytes);

    if (const auto size = ReadPngSize(bytes); std::max(size.Width, size.Height) > longestSide)
        throw FormatError("It is too large.");

    const auto png = ReadPng(bytes);
    Picture picture{png.Width, png.Height};
    picture.Pixels.reserve(png.Pixels.size() / 4);
    for (std::size_t at = 0; at < png.Pixels.size(); at += 4)
    {
        const auto alpha = png.Pixels[at + 3];
        auto part = [&](int index) { return static_cast<std::uint8_t>((png.Pixels[at + index] * alpha + 127) / 255); };
        picture.Pixels.push_back({part(0), part(1), part(2), alpha});
    }
    return picture;
}

std::optional<Picture> ReadStored(const Files::Path& file)
{
    if (!Files::Exists(file))
        return {};
    try
    {
        return Decode(Files::ReadText(file));
    }
    catch (const FormatError&)
    {
        Files::Delete(file);
        return {};
    }
}

Picture DecodeAndStore(std::string_view bytes, const Files::Path& file)
{
    auto picture = Decode(bytes);
    Files::CreateFolder(file.parent_path());
    Files::WriteWhole(file, bytes);
    return picture;
}

// empty for an answer that may hold a picture
std::string FailureOf(const HttpResult& result)
{
    if (result.State != HttpRequestState::Finished)
        return result.Failure.empty() ? std::string(HttpRequestStateName(result.State)) : result.Failure;
    if (result.Response.Status / 100 != 2)
        return fmt::format("HTTP {}", result.Response.Status);
    return result.IsTooLarge ? "It is too large." : "";
}

Task<std::optional<Picture>> Fetch(std::string url, Files::Path file, CancelToken token)
{
    auto result = std::make_shared<std::optional<HttpResult>>();
    const auto call =
        SendHttp({.Url = url, .RedirectLimit = redirectLimit}, [result](const HttpResult& ended) { *result = ended; });

    co_await Until([&] { return *result || token.IsCancelled(); });
    if (token.IsCancelled())
    {
        call.Abort();
        co_return std::nullopt;
    }

    if (const auto failure = FailureOf(**result); !failure.empty())
    {
        LogFailure(url, failure);
        co_return std::nullopt;
    }

    try
    {
        co_return co_await RunOnWorker(
            [bytes = std::move((*result)->Response.Body), file] { return DecodeAndStore(bytes, file); });
    }
    catch (const FormatError& error)
    {
        LogFailure(url, error.Message());
    }
    co_return std::nullopt;
}

}

Task<Ref<Sprite>> CachedWebImageProvider::LoadResourceAsync(std::string url, CancelToken cancellationToken)
{
    const auto file = CurrentFolders().PersistentData / CACHE_DIR_NAME / Basis::SHA1AsHexString(url);

    auto picture = co_await RunOnWorker([file] { return ReadStored(file); });
    if (!picture && !cancellationToken.IsCancelled())
        picture = co_await Fetch(url, file, cancellationToken);
    if (!picture || cancellationToken.IsCancelled())
        co_return nullptr;

    auto image = std::make_unique<Image>();
    image->Pixels.Create(picture->Width, picture->Height, picture->Pixels);
    image->Shown.Image = &image->Pixels;
    image->Shown.PixelsPerUnit = 100;
    co_return &_images.emplace_back(std::move(image))->Shown;
}

void CachedWebImageProvider::DestroyResource(Ref<Sprite> sprite)
{
    std::erase_if(_images, [shown = sprite.Get()](auto& image) { return &image->Shown == shown; });
}

}
