#pragma once

#include "engine/base/engine_log.h"

namespace Lib::Engine
{

// For programs that judge what the game logs. The watcher gets each entry before the handler does, and stays when the
// game installs another handler. None ends that.
void SetLogWatcher(std::shared_ptr<LogHandler> watcher);

}
