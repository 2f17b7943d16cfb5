#pragma once

#include "engine/base/guid.h"

namespace Lib::Net
{

// Anybody can send anything, and must not fill the log by it. Whoever writes a line that a peer has caused asks first:
//
//   if (PeerLog::Admits(player))
//       DebugLogger::LogError(...);
//
// A minute begins with its first line. At its end one more line tells how many were left out. Main thread only.
struct PeerLog
{
    static constexpr int LinesPerPeer = 5;
    static constexpr int LinesInAll = 200;

    // A peer is known by the player that it speaks for. Until it has named one, only the whole counts.
    static bool Admits(const Engine::Guid& player = {});
};

}
