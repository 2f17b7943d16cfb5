#include "engine/render/import/svg_picture.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

#include <librsvg/rsvg.h>

#include <memory>

namespace Lib::Engine
{

template <class T, auto Free>
using Owned = std::unique_ptr<T, decltype([](T* object) { Free(object); })>;

[[noreturn]] static void Throw(GError* error)
{
    const Owned<GError, g_error_free> owned(error);
    throw FormatError(error ? std::string(Trim(error->message)) : "It cannot be drawn.");
}

std::vector<Color32> DrawSvg(std::string_view text, int width, int height)
{
    // made of bytes, it has no folder in which it could open other files
    GError* error = nullptr;
    const Owned<RsvgHandle, g_object_unref> picture(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error));
    if (!picture)
        Throw(error);

    std::vector<std::uint32_t> drawn(static_cast<std::size_t>(width) * height);
    const Owned<cairo_surface_t, cairo_surface_destroy> surface(cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(drawn.data()), CAIRO_FORMAT_ARGB32, width, height, width * 4));
    const Owned<cairo_t, cairo_destroy> pen(cairo_create(surface.get()));
    const RsvgRectangle all{0, 0, static_cast<double>(width), static_cast<double>(height)};
    if (!rsvg_handle_render_document(picture.get(), pen.get(), &all, &error))
        Throw(error);
    cairo_surface_flush(surface.get());

    std::vector<Color32> pixels;
    pixels.reserve(drawn.size());
    for (int y = height - 1; y >= 0; --y)
        for (auto pixel : std::span(drawn).subspan(static_cast<std::size_t>(y) * width, width))
        {
            auto part = [&](int shift) { return static_cast<std::uint8_t>(pixel >> shift); };
            pixels.push_back({part(16), part(8), part(0), part(24)});
        }
    return pixels;
}

}
