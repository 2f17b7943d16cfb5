#pragma once

#include "battle/match/ground/baked_graph.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine::Pathfinding
{

// A graph as it is shipped and stored: what its three files hold. All numbers are little-endian.
struct PackedGraph
{
    // 32 bits
    std::vector<std::uint8_t> Hash;
    // gzip: a byte for each cell, not 0 where it is free
    std::vector<std::uint8_t> Grid;
    // gzip: for each direction all cells' jumps, plus MAX_JUMP_DISTANCE, in 16 bits
    std::vector<std::uint8_t> Jump;

    bool HasHash(std::int32_t collidersHash) const;
    bool operator==(const PackedGraph&) const = default;
};

PackedGraph CompressGraph(const BakedGraph& graph);
// none when something is damaged or of the wrong length
std::optional<BakedGraph> DecompressGraph(const PackedGraph& packed, Vector2Int size);

// The three files of one scene in one folder.
class GraphFiles
{
public:
    static constexpr std::string_view BAKED_GRAPH_HASH_FILE_NAME = "BakedGraphHash.bin";
    static constexpr std::string_view BAKED_GRAPH_GRID_FILE_NAME = "BakedGraphGrid.bin";
    static constexpr std::string_view BAKED_GRAPH_JUMP_FILE_NAME = "BakedGraphJump.bin";
    // where the content step puts them, in the build's content
    static constexpr std::string_view SHIPPED_FOLDER = "Graphs";

    GraphFiles(const std::filesystem::path& folder, std::string_view sceneName);

    // from the build's content, in a pack or open
    static std::optional<PackedGraph> TryLoadShipped(std::string_view sceneName);

    const std::filesystem::path HashPath, GridPath, JumpPath;

    // none unless all three are there
    std::optional<PackedGraph> TryLoad() const;
    std::optional<PackedGraph> TryLoadWithHash(std::int32_t currentCollidersHash) const;
    // The hash goes first and comes back last: after a crash it never vouches for other tables.
    void Save(const PackedGraph& packed) const;
};

}
