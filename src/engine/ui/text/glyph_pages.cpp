#include "engine/ui/text/glyph_pages.h"

#include "engine/loop/clock.h"
#include "engine/ui/canvas/graphic.h"

#include <bit>
#include <deque>
#include <memory_resource>
#include <unordered_map>

namespace Lib::Engine
{

namespace
{

// One page holds the letters of a busy screen, so that all its labels can share a draw call.
constexpr int pageSide = 2048;

// clear pixels round each glyph: a scaled one must not show its neighbours
constexpr int border = 1;

struct GlyphKey
{
    std::uint32_t Face;
    std::uint32_t Glyph;
    GlyphPen Pen;

    bool operator==(const GlyphKey&) const = default;
};

struct GlyphKeyHash
{
    std::size_t operator()(const GlyphKey& key) const
    {
        std::size_t hash = key.Face << 16 | key.Glyph;
        for (float measure : {key.Pen.Size, key.Pen.Shift, key.Pen.Bolder})
            hash = hash * 0x9E3779B1 + std::bit_cast<std::uint32_t>(measure);
        return hash;
    }
};

// Glyphs stand on shelves with others of about their height.
class Page
{
public:
    Page() { Image.Create(pageSide, pageSide); }

    std::optional<PixelArea> Take(int width, int height)
    {
        constexpr int step = 8;
        const int shelfHeight = (height + step - 1) / step * step;
        auto shelf = std::ranges::find_if(_free, [&](auto& s) { return s.Height == shelfHeight && s.Width >= width; });
        if (shelf == _free.end())
        {
            const int bottom = _free.empty() ? 0 : _free.back().Y + _free.back().Height;
            if (bottom + shelfHeight > pageSide)
                return {};
            shelf = _free.insert(shelf, {0, bottom, pageSide, shelfHeight});
        }
        shelf->X += width;
        shelf->Width -= width;
        return PixelArea{shelf->X - width, shelf->Y, width, height};
    }

    void Empty() { _free.clear(); }

    Texture Image;

private:
    std::vector<PixelArea> _free; // the rest of each shelf
};

class GlyphPages
{
public:
    PagedGlyph Find(FontFace& face, std::uint32_t glyph, const GlyphPen& pen)
    {
        const GlyphKey key{face.Number(), glyph, pen};
        if (auto known = _glyphs.find(key); known != _glyphs.end())
            return known->second;
        const auto paged = Put(face.Draw(glyph, pen));
        _glyphs.emplace(key, paged);
        return paged;
    }

private:
    PagedGlyph Put(const GlyphPicture& picture)
    {
        const int width = picture.Width + 2 * border;
        const int height = picture.Height + 2 * border;
        if (picture.Coverage.empty() || width > pageSide || height > pageSide)
            return {};

        _pixels.assign(static_cast<std::size_t>(width * height), {});
        for (int y = 0; y < picture.Height; ++y)
            for (int x = 0; x < picture.Width; ++x)
            {
                const auto part = picture.Coverage[y * picture.Width + x];
                _pixels[(y + border) * width + x + border] = {part, part, part, part};
            }
        const auto [page, area] = Room(width, height);
        page->SetPixels(area, _pixels);

        // The quad has the border too, so that a scaled glyph fades out inside it.
        const auto corner = Vector2(area.X, area.Y) / float{pageSide};
        const auto origin = Vector2(picture.Left - border, picture.Bottom - border);
        const auto size = Vector2(width, height);
        return {page, {corner.x, corner.y, size.x / pageSide, size.y / pageSide}, {origin.x, origin.y, size.x, size.y}};
    }

    std::pair<Texture*, PixelArea> Room(int width, int height)
    {
        for (;;)
        {
            for (auto& page : _pages)
                if (auto area = page.Take(width, height))
                    return {&page.Image, *area};

            if (_pages.empty() || _emptiedInFrame == Clock::FrameNumber())
                _pages.emplace_back();
            else
                EmptyAll();
        }
    }

    void EmptyAll()
    {
        _emptiedInFrame = Clock::FrameNumber();
        _glyphs.clear();
        for (auto& page : _pages)
            page.Empty();
        Graphic::MarkAllMeshes();
    }

    std::deque<Page> _pages;

    // with room for those of a busy screen, so that a digit which first appears in a fight allocates nothing
    std::pmr::monotonic_buffer_resource _memory{1 << 18};
    std::pmr::unsynchronized_pool_resource _recycled{&_memory};
    std::pmr::unordered_map<GlyphKey, PagedGlyph, GlyphKeyHash> _glyphs{&_recycled};

    std::int64_t _emptiedInFrame = -1;
    std::vector<Color32> _pixels;
};

}

PagedGlyph GlyphInPage(FontFace& face, std::uint32_t glyph, const GlyphPen& pen)
{
    [[clang::no_destroy]] static GlyphPages pages;
    return pages.Find(face, glyph, pen);
}

}
