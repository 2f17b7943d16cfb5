#pragma once

namespace Lib::Engine::Logging
{

struct DebugLoggerSetup
{
    // A start-up hook after the first scene: chooses the handlers of this process by its role.
    static void SetupLogging();
};

}
