/*
 * Packs pictures into shared textures of 2048 x 2048 pixels. Add rounds a picture up to a cell
 * with margins, asks the living pages for room through FindRoom, which also writes the place into
 * the cell, and uploads the picture with its rim repeated. The static list holds weak pointers, so
 * it is the returned Cells that keep pages alive. When many sprites come in a short time, a spare
 * page is made ahead and hangs on the newest one until the list needs it.
 */
#include "engine/render/sprite_page.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/rect_math.h"
#include "engine/loop/clock.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

constexpr int MipLevels = 5;
constexpr int Block = 1 << (MipLevels - 1); // one pixel of the smallest level
constexpr int Margin = Block / 2;

// So many sprites within so many frames are a new screen.
constexpr int SpritesOfAScreen = 6;
constexpr int FramesOfAScreen = 30;
constexpr int RowsForPlay = 512; // the least that a new screen leaves free for icons that come later

// Counts its own calls: the seventh and later ones within the window return true. The first call
// after more than 30 frames opens a new window.
bool IsNewScreen()
{
    static std::int64_t firstFrame = 0;
    static int count = 0;
    if (Clock::FrameNumber() - firstFrame > FramesOfAScreen)
        firstFrame = Clock::FrameNumber(), count = 0;
    return ++count > SpritesOfAScreen;
}

// Rounds up to whole blocks, so cells begin at multiples of 16 and a pixel of the smallest level
// covers one cell alone: 20 becomes (20 + 16 + 15) / 16 * 16 = 48.
int WithMargins(int length) { return (length + 2 * Margin + Block - 1) / Block * Block; }

std::vector<Color32> WithRepeatedRim(int width, int height, std::span<const Color32> pixels, const PixelArea& cell)
{
    std::vector<Color32> all;
    all.reserve(static_cast<std::size_t>(cell.Width) * cell.Height);
    for (int y = -Margin; y < cell.Height - Margin; ++y)
    {
        const auto row = pixels.subspan(static_cast<std::size_t>(std::clamp(y, 0, height - 1)) * width, width);
        all.insert(all.end(), Margin, row.front());
        all.insert(all.end(), row.begin(), row.end());
        // What the rounding added goes to the right, and likewise to the top: a width of 20 in a
        // cell of 48 gets 8 pixels on the left and 20 here.
        all.insert(all.end(), cell.Width - Margin - width, row.back());
    }
    return all;
}

}

SpritePage::SpritePage()
{
    _image.SetName("Sprite Page");
    _image.Reserve(Side, Side, {.MipLevels = MipLevels});
}

SpritePage::Cell SpritePage::Add(int width, int height, std::span<const Color32> pixels)
{
    PixelArea cell{0, 0, WithMargins(width), WithMargins(height)};
    // This has to come before the loop: a cell larger than an empty page would find no room on a
    // new one either, and the loop would not end.
    if (cell.Width > Side || cell.Height > Side)
        throw ArgumentError(Format("A sprite of {0} x {1} pixels needs a texture of its own.", width, height));

    static std::vector<std::weak_ptr<SpritePage>> pages;
    std::erase_if(pages, [](auto& page) { return page.expired(); });
    std::shared_ptr<SpritePage> page, last;
    for (std::size_t i = 0; !page || !page->FindRoom(cell); ++i)
    {
        if (i < pages.size())
            last = page = pages[i].lock();
        else
        {
            page = last ? std::exchange(last->_next, nullptr) : nullptr;
            pages.push_back(page = page ? page : std::make_shared<SpritePage>());
        }
    }
    // IsNewScreen stands first so that each sprite is counted, whatever the other conditions say.
    if (auto newest = pages.back().lock(); IsNewScreen() && !newest->_next && newest->RowsLeft() < RowsForPlay)
        newest->_next = std::make_shared<SpritePage>();

    page->_image.SetPixels(cell, WithRepeatedRim(width, height, pixels, cell));
    const Vector2 corner(cell.X + Margin, cell.Y + Margin);
    return {page, RectBetween(corner, corner + Vector2(width, height))};
}

int SpritePage::RowsLeft() const { return _shelves.empty() ? Side : Side - _shelves.back().Y - _shelves.back().Height; }

bool SpritePage::FindRoom(PixelArea& area)
{
    Shelf* lowest = nullptr;
    for (auto& shelf : _shelves)
        if (shelf.Height >= area.Height && shelf.Filled + area.Width <= Side)
            if (!lowest || shelf.Height < lowest->Height)
                lowest = &shelf;

    // A shelf up to half as high again is good enough: a cell of 32 goes onto one of 48, but for
    // one of 64 it opens a new shelf. Once no rows are left for that, the wasteful shelf is taken
    // after all.
    const bool wouldWaste = !lowest || lowest->Height > area.Height * 3 / 2;
    if (wouldWaste && area.Height <= RowsLeft())
        lowest = &_shelves.emplace_back(Side - RowsLeft(), area.Height);
    if (!lowest)
        return false;

    area.X = std::exchange(lowest->Filled, lowest->Filled + area.Width);
    area.Y = lowest->Y;
    return true;
}

}
