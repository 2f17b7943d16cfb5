#include "engine/device/device.h"

#include "engine/base/text.h"
#include "engine/device/graphics_mode.h"
#include "engine/device/sdl.h"
#include "engine/input/key.h"

#include <algorithm>
#include <memory>
#include <utility>

namespace Lib::Engine
{

static std::string ownClipboard;

static bool HasWindow() { return CurrentGraphicsMode() == GraphicsMode::Window; }

static bool IsSafeAddress(std::string_view address)
{
    if (std::ranges::any_of(address, [](unsigned char c) { return c < ' ' || c == 0x7F; }))
        return false;
    for (std::string_view scheme : {"http://", "https://", "mailto:"})
        if (ToLower(address.substr(0, scheme.size())) == scheme && address.size() > scheme.size())
            return true;
    return false;
}

bool Device::OpenAddress(const std::string& address) { return IsSafeAddress(address) && Browser && Browser(address); }

std::string Device::ReadClipboard()
{
    if (!HasWindow())
        return ownClipboard;

    // other programs put there what they like
    const std::unique_ptr<char, void (*)(void*)> text(Sdl().GetClipboardText(), Sdl().free);
    return text ? ToValidUtf8(text.get()) : "";
}

void Device::WriteClipboard(const std::string& text)
{
    if (HasWindow())
        Sdl().SetClipboardText(text.c_str());
    else
        ownClipboard = text;
}

char Device::PrintOn(Key key)
{
    if (key < Key::A || key > Key::Z)
        return 0;
    const int index = std::to_underlying(key) - std::to_underlying(Key::A);
    const auto print = HasWindow() ? Sdl().GetKeyFromScancode(SDL_Scancode(SDL_SCANCODE_A + index)) : 0;
    return char(print > ' ' && print <= '~' ? ToUpper(char32_t(print)) : 'A' + index);
}

void Device::KeepScreenAwake(bool isKeptAwake)
{
    if (!HasWindow())
        return;
    if (isKeptAwake)
        Sdl().DisableScreenSaver();
    else
        Sdl().EnableScreenSaver();
}

}
