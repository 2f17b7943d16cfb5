#pragma once

#include "engine/device/network_reachability.h"

#include <cstdint>
#include <functional>
#include <string>

namespace Lib::Engine
{

enum class Key : std::uint8_t;

enum class Permission
{
    NotAvailable, // this system has no such thing to ask for
    Missing,
    Granted,
};

// What the program asks of the device itself. The port to a platform and its window fill in what they have; the rest
// stays as it is here.
struct Device
{
    // the system's API level, 0 anywhere else
    static inline int AndroidLevel = 0;

    // False in a window, also when it gets touches.
    static inline bool IsTouchDevice = false;

    // Typing brings up a keyboard that covers part of the screen.
    static inline bool HasScreenKeyboard = false;

    // The processor draws. Set by the renderer when it starts.
    static inline bool HasSoftwareRenderer = false;

    // What draws, and its megabytes where it tells them. Set by the renderer when it starts.
    static inline std::string GraphicsName;
    static inline std::int32_t GraphicsMemory = 0;

    static inline NetworkReachability InternetReachability = NetworkReachability::ReachableViaLocalAreaNetwork;

    // vibrates for so many milliseconds
    static inline std::function<void(std::int64_t)> Vibrator;

    // shows an address that OpenAddress has checked, and tells whether it could
    static inline std::function<bool(const std::string&)> Browser;

    // The system's sheet for sending an address to somebody, with a subject. None where the system has no such thing.
    static inline std::function<void(const std::string& subject, const std::string& address)> ShareSheet;

    // Hands an http, https or mailto address to the system. False for any other one, which might start any program, and
    // when there is nothing to show it with.
    static bool OpenAddress(const std::string& address);

    // Without a window the process has a clipboard of its own.
    static std::string ReadClipboard();
    static void WriteClipboard(const std::string& text);

    // By the system's name for it. A request opens its dialogue, and waits for no answer.
    static inline std::function<Permission(std::string_view)> PermissionOf = [](auto) {
        return Permission::NotAvailable;
    };
    static inline std::function<void(std::string_view)> RequestPermission = [](auto) {};

    // What the player's keyboard prints on a key from A to Z, as a capital letter: Z for the place W in France, a comma
    // on a Dvorak keyboard. One of another script prints the US layout's letters too. 0 for other keys.
    static char PrintOn(Key key);

    static void KeepScreenAwake(bool isKeptAwake);
};

}
