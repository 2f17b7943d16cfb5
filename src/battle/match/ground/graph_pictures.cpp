// A file of its own, so that only programs which ask for the pictures link the PNG library.

#include "battle/match/ground/baked_graph_provider.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/base/format.h"
#include "engine/render/png_file.h"

namespace Lib::Engine::Pathfinding
{

// A jump of 32 gives 127.5 before rounding, one of 64 gives 255. Longer and negative jumps leave
// the range of a byte and rely on RoundTo for their result.
static std::uint8_t Brightness(int jump)
{
    constexpr float brightest = 64;
    return RoundTo<std::uint8_t>(static_cast<float>(jump) / brightest * 255);
}

void BakedGraphProvider::EncodePNGs() const
{
    // Throws std::bad_optional_access when the provider has no graph.
    const BakedGraph& graph = Graph();
    for (int dir = 0; dir < JPSConstants::DIRECTIONS; dir++)
    {
        PngPicture picture{graph.Size().x, graph.Size().y};
        // Pixels are appended row by row, so y must be the outer loop, although the tables run
        // along y first.
        for (int y = 0; y < picture.Height; y++)
            for (int x = 0; x < picture.Width; x++)
            {
                const int jump = graph.GetJumpDistance(dir, x, y);
                const std::uint8_t wall = graph.GetTraversability(x, y) ? 0 : 255;
                picture.Pixels.insert(picture.Pixels.end(), {Brightness(jump), Brightness(-jump), wall, 255});
            }
        Files::WriteWhole(CurrentFolders().TemporaryCache / Format("GridMapJumps{0}.png", dir), WritePng(picture));
    }
}

}
