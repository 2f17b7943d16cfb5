/*
 * Joins several pictures into one on a grid of equal cells. The largest cut sets the cell size,
 * which with the count gives the columns; ToPicture then copies a window around the middle of each
 * cut and puts the caption below it. Pixel rows run from the bottom up, so the first row of cells
 * has the highest y.
 */
#include "tests/programs/gallery/sheet.h"

#include "engine/base/numbers.h"
#include "engine/render/import/svg_picture.h"

#include <fmt/format.h>
#include <glm/common.hpp>

#include <algorithm>
#include <cstring>

namespace Gallery
{

static constexpr int gap = 4;
static constexpr Color32 paper{24, 24, 32, 255};
static constexpr int captionHeight = 20;

static std::vector<Color32> CaptionPixels(std::string text, int width)
{
    // Both letters would begin markup inside the SVG text, so they are dropped.
    std::erase_if(text, [](char letter) { return letter == '<' || letter == '&'; });
    return DrawSvg(fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}">
                                  <rect width="{0}" height="{1}" fill="#181820"/>
                                  <text x="4" y="15" font-family="Lato" font-size="14" fill="#e8ecff">{2}</text></svg>)",
                               width, captionHeight, text),
                   width, captionHeight);
}

PixelSize Sheet::CellSize() const
{
    // Starts at 1 in both directions, so that Columns can divide by the width even if all cuts are
    // empty.
    PixelSize size(1);
    for (auto& cell : _cells)
        size = glm::max(size, {cell.Cut.Width, cell.Cut.Height});
    return size;
}

int Sheet::Columns() const
{
    if (FixedColumns > 0)
        return FixedColumns;
    const auto cell = CellSize();
    // Nine square cells give the root of 15.3, rounded up to 4 columns. These need 3 rows, and 3
    // rows hold nine cells with 3 columns already, so the result is 3.
    const int most = std::clamp(RoundTo<int>(std::ceil(std::sqrt(Count() * 1.7 * cell.y / cell.x))), 1, Count());

    // no more than those rows need
    const int rows = (Count() + most - 1) / most;
    return (Count() + rows - 1) / rows;
}

PngPicture Sheet::ToPicture() const
{
    const PixelSize cellSize = CellSize(), grid(Columns(), (Count() + Columns() - 1) / Columns());
    const PixelSize caption(0, Count() > 1 ? captionHeight : 0), pitch = cellSize + caption + gap;
    // Each pitch ends with a gap, and the last one is taken off: three cells of 100 need 3 * 104 -
    // 4 = 308 pixels.
    const PixelSize size = grid * pitch - gap;
    std::vector pixels(std::size_t(size.x) * size.y, paper);

    for (int i = 0; i < Count(); ++i)
    {
        auto& cell = _cells[i];
        const PixelSize shown = glm::min(cellSize, cell.Size);
        const PixelSize middle(cell.Cut.X + cell.Cut.Width / 2, cell.Cut.Y + cell.Cut.Height / 2);
        // Near an edge the window moves inwards instead of leaving the picture: 100 pixels around
        // a middle at 20 would begin at -30 and begin at 0.
        const PixelSize from = glm::clamp(middle - shown / 2, PixelSize(0), cell.Size - shown);
        const PixelSize corner = PixelSize(i % grid.x, grid.y - 1 - i / grid.x) * pitch;
        const PixelSize to = corner + caption + (cellSize - shown) / 2;
        for (int y = 0; y < shown.y; ++y)
            std::copy_n(&cell.Pixels[std::size_t(from.y + y) * cell.Size.x + from.x], shown.x,
                        &pixels[std::size_t(to.y + y) * size.x + to.x]);

        const auto letters = caption.y > 0 ? CaptionPixels(cell.Caption, cellSize.x) : std::vector<Color32>();
        for (int y = 0; y < caption.y; ++y)
            std::copy_n(&letters[y * cellSize.x], cellSize.x, &pixels[std::size_t(corner.y + y) * size.x + corner.x]);
    }

    PngPicture picture{size.x, size.y, std::vector<std::uint8_t>(pixels.size() * sizeof(Color32))};
    std::memcpy(picture.Pixels.data(), pixels.data(), picture.Pixels.size());
    return picture;
}

}
