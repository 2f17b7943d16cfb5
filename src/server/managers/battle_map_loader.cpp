/*
 * Replaces the open scene with the one last asked for, in a fiber spread over frames, and then
 * caches its path tables if they are needed. A failure on the way is logged and ends the process.
 */
#include "server/managers/battle_map_loader.h"

#include "battle/match/ground/baked_graph_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error_message.h"
#include "engine/loop/application.h"

namespace Mechanic::Battle::Impl::Server
{

using namespace Lib::Engine;
using Pathfinding::BakedGraphProvider;

void BattleMapLoader::Load(std::string_view name, bool needsPathTables)
{
    // The name is stored even while a change runs. If B is asked for while A is opening, the loop
    // in Change finds B not loaded, unloads A and opens B, so no second fiber is needed.
    if (std::exchange(_name, name) != name && !IsLoading())
        _loading = StartFiber(_fibers, Change(needsPathTables));
}

Fiber BattleMapLoader::Change(bool needsPathTables)
{
    try
    {
        // another one may be asked for meanwhile
        while (!IsSceneLoaded(_name))
        {
            // first, so that two maps are never in memory together
            if (_scene.IsValid())
            {
                auto unloading = UnloadScene(_scene.Result());
                co_await Until([&] { return unloading.IsDone(); });
                unloading.Release();
                _scene.Release();
            }

            _scene = LoadScene("Scenes/" + _name, SceneMode::Single);
            co_await Until([&] { return _scene.IsDone(); });
            if (!_scene.HasSucceeded())
                throw IoError(_scene.Error() ? MessageOf(_scene.Error()) : "Its scene did not open.");
        }
        if (needsPathTables && !BakedGraphProvider::IsCached(_name))
            BakedGraphProvider::Cache(_name);
    }
    catch (...)
    {
        // Keeps IsLoading true from here on, so Load starts no further change and the manager
        // makes no battle before the process ends.
        _hasFailed = true;
        Logging::DebugLogger::LogError(
            Format("The map {0} can't be loaded: {1}", _name, MessageOf(std::current_exception())));
        RequestQuit(1);
    }
}

}
