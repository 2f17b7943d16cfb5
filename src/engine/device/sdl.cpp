#include "engine/device/sdl.h"

#include "engine/device/shared_library.h"

namespace Lib::Engine
{

static SdlFunctions OpenSdl()
{
    const SharedLibrary library("libSDL2-2.0.so.0", "libsdl2-2.0-0");
    SdlFunctions sdl;
#define SDL_FIND(name) library.Find("SDL_" #name, sdl.name);
    SDL_FUNCTIONS(SDL_FIND)

    // the loop has handlers of its own
    sdl.SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    return sdl;
}

const SdlFunctions& Sdl()
{
    static const auto sdl = OpenSdl();
    return sdl;
}

}
