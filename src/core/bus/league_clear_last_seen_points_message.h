#pragma once

namespace Mechanic
{

// From the developers' window: the leagues are to forget which points the player has seen last.
struct LeagueClearLastSeenPointsMessage
{};

}
