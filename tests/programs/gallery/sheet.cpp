#include "tests/programs/gallery/sheet.h"

#include "engine/base/numbers.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cstring>

namespace Gallery
{

static constexpr int gap = 4;
static constexpr Color32 paper{24, 24, 32, 255};

PixelSize Sheet::CellSize() const
{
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
    const int most = std::clamp(RoundTo<int>(std::ceil(std::sqrt(Count() * 1.7 * cell.y / cell.x))), 1, Count());

    // no more than those rows need
    const int rows = (Count() + most - 1) / most;
    return (Count() + rows - 1) / rows;
}

PngPicture Sheet::ToPicture() const
{
    const PixelSize cellSize = CellSize(), grid(Columns(), (Count() + Columns() - 1) / Columns());
    const PixelSize size = grid * (cellSize + gap) - gap;
    std::vector pixels(std::size_t(size.x) * size.y, paper);

    for (int i = 0; i < Count(); ++i)
    {
        auto& cell = _cells[i];
        const PixelSize shown = glm::min(cellSize, cell.Size);
        const PixelSize middle(cell.Cut.X + cell.Cut.Width / 2, cell.Cut.Y + cell.Cut.Height / 2);
        const PixelSize from = glm::clamp(middle - shown / 2, PixelSize(0), cell.Size - shown);
        const PixelSize to = PixelSize(i % grid.x, grid.y - 1 - i / grid.x) * (cellSize + gap) + (cellSize - shown) / 2;
        for (int y = 0; y < shown.y; ++y)
            std::copy_n(&cell.Pixels[std::size_t(from.y + y) * cell.Size.x + from.x], shown.x,
                        &pixels[std::size_t(to.y + y) * size.x + to.x]);
    }

    PngPicture picture{size.x, size.y, std::vector<std::uint8_t>(pixels.size() * sizeof(Color32))};
    std::memcpy(picture.Pixels.data(), pixels.data(), picture.Pixels.size());
    return picture;
}

}
