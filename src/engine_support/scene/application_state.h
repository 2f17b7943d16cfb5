#pragma once

namespace Lib::Engine
{

struct ApplicationState
{
    // Scenes are about to be torn down: pools and clean-up leave scene objects alone.
    static inline bool IsQuitting = false;

    // the start-up hook before the first scene
    static void Init();

private:
    static void OnQuit() { IsQuitting = true; }
};

}
