#pragma once

#include "engine/render/png_file.h"
#include "engine/render/texture.h"
#include "tests/programs/gallery/options.h"

namespace Gallery
{

// Pictures in rows, from the top left, with captions if there are several. All cells are as large as the largest cut;
// a smaller cut gets more of its picture around it.
class Sheet
{
public:
    struct Cell
    {
        PixelSize Size;
        std::vector<Color32> Pixels;
        PixelArea Cut; // what must be seen of it
        std::string Caption;
    };

    void Add(Cell cell) { _cells.push_back(std::move(cell)); }
    int Count() const { return int(_cells.size()); }

    int FixedColumns = 0;

    // unless they are fixed, so many that the sheet is about as wide as a screen is beside its height
    int Columns() const;

    PngPicture ToPicture() const;

private:
    PixelSize CellSize() const;

    std::vector<Cell> _cells;
};

}
