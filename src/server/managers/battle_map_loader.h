#pragma once

#include "engine/loop/own_fibers.h"
#include "engine/scene/scene_loading.h"

#include <string>

namespace Mechanic::Battle::Impl::Server
{

// Keeps one map open on a battle server. One that can't be loaded ends the process with code 1: no battle could follow.
class BattleMapLoader
{
public:
    // in place of all scenes; nothing when it is the one before
    void Load(std::string_view name, bool needsPathTables);

    // until it is open and its path tables are ready
    bool IsLoading() const { return _loading.IsRunning() || _hasFailed; }

private:
    Lib::Engine::Fiber Change(bool needsPathTables);

    std::string _name;
    Lib::Engine::SceneLoad _scene;
    bool _hasFailed = false;
    Lib::Engine::FiberHandle _loading;
    Lib::Engine::OwnFibers _fibers;
};

}
