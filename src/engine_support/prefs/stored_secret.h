#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Lib::Engine::Prefs
{

// Texts for the settings store that only this device can read, and only under the key they were stored with:
// AES-256-GCM with a random key that is kept beside the device's id.
struct StoredSecret
{
    static bool IsEncrypted(std::string_view stored);

    static std::string Encrypt(std::string_view key, std::string_view text);

    // None for a text that was changed, or encrypted for another key or on another device.
    static std::optional<std::string> Decrypt(std::string_view key, std::string_view stored);
};

}
