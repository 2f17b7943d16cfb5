#pragma once

// For the .cpp files of this folder only.

#include <SDL2/SDL.h>

namespace Lib::Engine
{

// clang-format off
#define SDL_FUNCTIONS(F) \
    F(InitSubSystem) F(QuitSubSystem) F(SetHint) F(GetError) F(free) \
    F(GetCurrentVideoDriver) F(CreateWindow) F(SetWindowMinimumSize) F(GetWindowSize) F(GetWindowFlags) \
    F(GetWindowDisplayIndex) F(GetDisplayUsableBounds) F(GetCurrentDisplayMode) \
    F(EnableScreenSaver) F(DisableScreenSaver) \
    F(GL_SetAttribute) F(GL_CreateContext) F(GL_GetProcAddress) F(GL_GetDrawableSize) F(GL_SetSwapInterval) \
    F(GL_SwapWindow) \
    F(PollEvent) F(StartTextInput) F(StopTextInput) F(IsTextInputActive) F(HasScreenKeyboardSupport) \
    F(GetKeyFromScancode) F(GetClipboardText) F(SetClipboardText) F(OpenURL) \
    F(OpenAudioDevice) F(PauseAudioDevice) F(GetAudioDeviceStatus) F(CloseAudioDevice)
// clang-format on

// SDL's functions, without their prefix.
struct SdlFunctions
{
#define SDL_MEMBER(name) decltype(&SDL_##name) name;
    SDL_FUNCTIONS(SDL_MEMBER)
#undef SDL_MEMBER
};

// Opens the library at the first call. Throws a DeviceError.
const SdlFunctions& Sdl();

}
