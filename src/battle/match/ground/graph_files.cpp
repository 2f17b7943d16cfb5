/*
 * Converts graphs to and from their packed form, and reads and writes that form as three files.
 * Packing also reorders the jumps: in memory a cell's eight directions lie side by side, while in
 * the file each direction has a plane of all cells. Loading gives none when a file is missing, and
 * unpacking gives none when the contents don't fit the size. The hash stays uncompressed, so a set
 * can be matched to the colliders before its tables are unpacked.
 */
#include "battle/match/ground/graph_files.h"

#include "engine/assets/content_pack.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/describe/raw_numbers.h"
#include "engine_support/downloads/compression.h"

#include <bit>

namespace Lib::Engine::Pathfinding
{

static_assert(std::endian::native == std::endian::little, "The files hold numbers as memory does.");

namespace
{

using Utils::Compression;
using Bytes = std::vector<std::uint8_t>;
constexpr std::size_t Directions = JPSConstants::DIRECTIONS;

Bytes BytesOf(std::int32_t hash)
{
    Bytes bytes(sizeof hash);
    Store(bytes.data(), hash);
    return bytes;
}

// The exact length matters, since DecompressGraph indexes up to the last cell without further
// tests.
std::optional<Bytes> Unpack(const Bytes& packed, std::size_t length)
{
    try
    {
        if (Bytes bytes = Compression::Decompress(packed, length); bytes.size() == length)
            return bytes;
    }
    catch (const FormatError&)
    {}
    return std::nullopt;
}

std::filesystem::path PathOf(const std::filesystem::path& folder, std::string_view sceneName, std::string_view file)
{
    // The names are joined without a separator: "Arena" gives "ArenaBakedGraphHash.bin".
    return folder / std::string(sceneName).append(file);
}

}

// Compares whole arrays, so a hash file of the wrong length matches nothing.
bool PackedGraph::HasHash(std::int32_t collidersHash) const { return Hash == BytesOf(collidersHash); }

PackedGraph CompressGraph(const BakedGraph& graph)
{
    const std::size_t cells = graph.TraversabilityGrid.size();
    Bytes planes(graph.JumpDistance.size_bytes());
    // In a grid of 100 cells, direction 2 of cell 5 moves from JumpDistance[42] to byte 410 of the
    // planes. Adding 2400 makes the values unsigned: -3 is stored as 2397, 3 as 2403.
    for (std::size_t cell = 0; cell < cells; cell++)
        for (std::size_t dir = 0; dir < Directions; dir++)
            Store(&planes[2 * (dir * cells + cell)],
                  static_cast<std::uint16_t>(graph.JumpDistance[dir + Directions * cell] +
                                             JPSConstants::MAX_JUMP_DISTANCE));
    return {BytesOf(graph.hash), Compression::Compress(graph.TraversabilityGrid), Compression::Compress(planes)};
}

std::optional<BakedGraph> DecompressGraph(const PackedGraph& packed, Vector2Int size)
{
    BakedGraph graph(size);
    const std::size_t cells = graph.TraversabilityGrid.size();
    auto grid = Unpack(packed.Grid, cells);
    auto planes = Unpack(packed.Jump, graph.JumpDistance.size_bytes());
    // Must come before the Load below, which reads four bytes of the hash.
    if (packed.Hash.size() != sizeof graph.hash || !grid || !planes)
        return std::nullopt;

    // zeros are there already, and take no memory while nobody writes them
    graph.hash = Load<std::int32_t>(packed.Hash.data());
    for (std::size_t cell = 0; cell < cells; cell++)
    {
        if ((*grid)[cell] != 0)
            graph.TraversabilityGrid[cell] = true;
        // The inverse of the loop in CompressGraph. A stored 2400 is a jump of 0 and is skipped.
        for (std::size_t dir = 0; dir < Directions; dir++)
            if (int jump = Load<std::uint16_t>(&(*planes)[2 * (dir * cells + cell)]) - JPSConstants::MAX_JUMP_DISTANCE)
                graph.JumpDistance[dir + Directions * cell] = static_cast<std::int16_t>(jump);
    }
    return graph;
}

GraphFiles::GraphFiles(const std::filesystem::path& folder, std::string_view sceneName)
    : HashPath(PathOf(folder, sceneName, BAKED_GRAPH_HASH_FILE_NAME)),
      GridPath(PathOf(folder, sceneName, BAKED_GRAPH_GRID_FILE_NAME)),
      JumpPath(PathOf(folder, sceneName, BAKED_GRAPH_JUMP_FILE_NAME))
{}

std::optional<PackedGraph> GraphFiles::TryLoad() const
{
    // Only a missing file means none; other exceptions reach the caller.
    try
    {
        return PackedGraph{Files::ReadBytes(HashPath), Files::ReadBytes(GridPath), Files::ReadBytes(JumpPath)};
    }
    catch (const FileNotFoundError&)
    {
        return std::nullopt;
    }
}

std::optional<PackedGraph> GraphFiles::TryLoadShipped(std::string_view sceneName)
{
    const GraphFiles paths(SHIPPED_FOLDER, sceneName);
    const auto hash = KnownPacks::Read(paths.HashPath), grid = KnownPacks::Read(paths.GridPath),
               jump = KnownPacks::Read(paths.JumpPath);
    // If even one is missing from the packs, all three come from the open folder, so that a set is
    // never mixed from both.
    if (!hash || !grid || !jump)
        return GraphFiles(CurrentFolders().Content / SHIPPED_FOLDER, sceneName).TryLoad();
    return PackedGraph{{hash->begin(), hash->end()}, {grid->begin(), grid->end()}, {jump->begin(), jump->end()}};
}

std::optional<PackedGraph> GraphFiles::TryLoadWithHash(std::int32_t currentCollidersHash) const
{
    auto packed = TryLoad();
    if (packed && !packed->HasHash(currentCollidersHash))
        return std::nullopt;
    return packed;
}

void GraphFiles::Save(const PackedGraph& packed) const
{
    // A crash between the two tables leaves a new grid beside old jumps, but without a hash file
    // TryLoad gives none.
    Files::Delete(HashPath);
    Files::WriteWhole(GridPath, packed.Grid);
    Files::WriteWhole(JumpPath, packed.Jump);
    Files::WriteWhole(HashPath, packed.Hash);
}

}
