#pragma once

namespace Lib::Engine::Assets
{

// For tools that build content; the game never sets it.
struct AssetBuild
{
    static inline bool BuildInProgress = false;
};

}
