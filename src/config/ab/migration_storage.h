#pragma once

#include <deque>
#include <functional>
#include <string>

namespace Mechanic
{

// What an authoring tool shares with the loading of configs while it moves them to A/B references. Main thread only.
struct MigrationStorage
{
    static inline bool InProgress = false;
    static inline std::deque<std::string> Logs;
    static inline std::deque<std::function<void()>> OnMigrateActions;
};

}
