/*
 * Finds or makes the graph of a scene and leaves copies for the next process. CurrentGraph goes by
 * the hash of the loaded colliders: it maps the shared tables if they exist; otherwise it takes a
 * lock, lets LoadOrBake unpack or bake a graph, writes the tables out and maps them back. AnyGraph
 * uses neither hash, lock nor shared tables, and never bakes. An IoError while storing costs a
 * warning, not the graph.
 */
#include "battle/match/ground/baked_graph_provider.h"

#include "battle/match/ground/graph_bake.h"
#include "battle/match/ground/graph_files.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/base/file_lock.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/base/format.h"
#include "engine/base/function_ref.h"
#include "engine/scene/scenes.h"

#include <set>

namespace Lib::Engine::Pathfinding
{

namespace
{

// Scenes for which Cache has run to its end in this process. A name stays, even if the colliders
// change later.
std::set<std::string> _cachedScenes;

GraphFiles StoredFiles(std::string_view sceneName) { return {CurrentFolders().PersistentData, sceneName}; }

// The tables in memory do without their copies.
void UnlessDiskRefuses(FunctionRef<void()> store)
{
    // Only an IoError ends here; any other exception from store goes on to the caller.
    try
    {
        store();
    }
    catch (const IoError& error)
    {
        EngineLog::Warning("The path-finding tables stay in this process's own memory: {0}", error.Message());
    }
}

// A graph's tables as they lie in memory, in a file of the temporary cache.
class SharedTables
{
public:
    // The hash enters the name unsigned: -1 becomes 4294967295, without a minus sign.
    SharedTables(std::string_view sceneName, std::int32_t hash, Vector2Int size)
        : _prefix(std::string(sceneName) + "BakedGraph."),
          _path(Folder() / (_prefix + std::to_string(static_cast<std::uint32_t>(hash)) + Extension)),
          _hash(hash),
          _size(size)
    {}

    // one for all hashes, since they share the stored files
    std::filesystem::path LockPath() const { return Folder() / (_prefix + "lock"); }

    std::optional<BakedGraph> TryMap() const
    {
        auto tables = MappedMemory::OfFile(_path);
        // A file of another length, such as one for another grid size, counts as absent.
        if (!tables || tables->Bytes().size() != BakedGraph::TablesLength(_size))
            return std::nullopt;
        BakedGraph graph(_size, std::move(*tables));
        // The tables don't hold the hash; the file's name has vouched for it.
        graph.hash = _hash;
        return graph;
    }

    // Instead of those of the scene's earlier versions: who has mapped one keeps it.
    void TryWrite(const BakedGraph& graph) const
    {
        UnlessDiskRefuses([&] {
            // The lock file shares the prefix but not the extension, so it stays. An IoError from
            // a delete skips the write too.
            for (auto& file : Files::List(Folder()))
                if (file.filename().string().starts_with(_prefix) && file.extension() == Extension)
                    Files::Delete(file);
            WriteSparseFile(_path, graph.Tables());
        });
    }

private:
    static constexpr const char* Extension = ".tables";
    static const std::filesystem::path& Folder() { return CurrentFolders().TemporaryCache; }

    // Must stay declared before _path, whose initializer reads it.
    std::string _prefix;
    std::filesystem::path _path;
    std::int32_t _hash;
    Vector2Int _size;
};

// None for absent files and for damaged ones alike, so the callers go on to their next source in
// both cases.
std::optional<BakedGraph> Unpacked(const std::optional<PackedGraph>& packed, Vector2Int size)
{
    return packed ? DecompressGraph(*packed, size) : std::nullopt;
}

BakedGraph LoadOrBake(std::string_view sceneName, std::int32_t hash, Vector2Int size)
{
    const GraphFiles stored = StoredFiles(sceneName);
    if (auto graph = Unpacked(stored.TryLoadWithHash(hash), size))
        return std::move(*graph);

    auto shipped = GraphFiles::TryLoadShipped(sceneName);
    if (auto graph = shipped && shipped->HasHash(hash) ? Unpacked(shipped, size) : std::nullopt)
    {
        // Copied still packed, and only once it has unpacked, so that damaged shipped files don't
        // replace the stored ones.
        UnlessDiskRefuses([&] { stored.Save(*shipped); });
        return std::move(*graph);
    }

    EngineLog::Info("Baking the path-finding graph of {0}: no files fit its colliders.", sceneName);
    BakedGraph graph = GenerateGraph(hash, size);
    UnlessDiskRefuses([&] { stored.Save(CompressGraph(graph)); });
    return graph;
}

BakedGraph CurrentGraph(std::string_view sceneName, Vector2Int size)
{
    // Taken from whatever colliders are loaded now; sceneName only picks the files.
    const std::int32_t hash = ObstaclesHash();
    const SharedTables shared(sceneName, hash, size);
    if (auto graph = shared.TryMap())
        return std::move(*graph);

    // of the processes that start together one does the work
    const FileLock lock(shared.LockPath());
    // Another process may have written the tables while this one waited for the lock.
    if (auto graph = shared.TryMap())
        return std::move(*graph);

    BakedGraph own = LoadOrBake(sceneName, hash, size);
    shared.TryWrite(own);
    // The mapped file replaces this process's own copy. If it couldn't be written or mapped, the
    // own graph serves.
    return shared.TryMap().value_or(std::move(own));
}

std::optional<BakedGraph> AnyGraph(std::string_view sceneName, Vector2Int size)
{
    // Stored files win over shipped ones even when their hash is older, so the result may not fit
    // the current colliders.
    auto graph = Unpacked(StoredFiles(sceneName).TryLoad(), size);
    return graph ? std::move(graph) : Unpacked(GraphFiles::TryLoadShipped(sceneName), size);
}

}

BakedGraphProvider::BakedGraphProvider(std::string_view sceneName, bool useOutdated, Vector2Int size)
    : _graph(useOutdated ? AnyGraph(sceneName, size) : CurrentGraph(sceneName, size))
{}

void BakedGraphProvider::Cache(const std::string& sceneName)
{
    // Without the scene, the hash of other colliders would be filed under its name.
    if (!IsSceneLoaded(sceneName))
        throw InvalidOperationError("Tried to bake graph with scene not loaded.");
    // The graph itself is dropped; what counts is the files that it leaves.
    CurrentGraph(sceneName, JPSConstants::GRID_MAP_SIZE);
    _cachedScenes.insert(sceneName);
}

bool BakedGraphProvider::IsCached(const std::string& sceneName) { return _cachedScenes.contains(sceneName); }

}
