#pragma once

#include "local_meta/social/sockets.h"

namespace App::LocalMeta
{

// One room for each region. Its last messages live in memory.
void AddChat(Sockets& sockets, Services& services);

}
