#include "engine_support/prefs/stored_secret.h"

#include "core/basis/hash_utils.h"
#include "engine/base/device_id.h"
#include "engine/base/error.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <array>
#include <charconv>
#include <memory>
#include <span>
#include <vector>

namespace Lib::Engine::Prefs
{
namespace
{

// A stored text is the mark and then nonce, tag and cipher text as hexadecimal digits.
constexpr std::string_view Mark = "gcm:";
constexpr std::size_t KeySize = 32, NonceSize = 12, TagSize = 16;

using Bytes = std::vector<std::uint8_t>;

const std::uint8_t* BytesOf(std::string_view text) { return reinterpret_cast<const std::uint8_t*>(text.data()); }

Bytes RandomBytes(std::size_t count)
{
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1)
        throw InvalidOperationError("The system has no random numbers.");
    return bytes;
}

// A digest of the file, so that a damaged one is just another key.
std::array<std::uint8_t, KeySize> DeviceKey()
{
    auto text = DeviceSecret("device-key", [] { return Basis::ToHexString(RandomBytes(KeySize)); });
    std::array<std::uint8_t, KeySize> key;
    SHA256(BytesOf(text), text.size(), key.data());
    return key;
}

std::optional<Bytes> FromHex(std::string_view digits)
{
    Bytes bytes(digits.size() / 2);
    for (auto* next = digits.data(); auto& byte : bytes)
    {
        if (std::from_chars(next, next + 2, byte, 16).ptr != next + 2)
            return {};
        next += 2;
    }
    return bytes;
}

enum Direction
{
    Decrypting,
    Encrypting,
};

// Turns the text behind nonce and tag in place; writes the tag, or checks it.
bool RunCipher(Direction direction, std::string_view key, Bytes& bytes)
{
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> owner(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    auto* cipher = owner.get();
    auto* tag = bytes.data() + NonceSize;
    auto text = std::span(bytes).subspan(NonceSize + TagSize);
    int length = 0;
    return EVP_CipherInit_ex(cipher, EVP_aes_256_gcm(), nullptr, DeviceKey().data(), bytes.data(), direction) &&
           EVP_CipherUpdate(cipher, nullptr, &length, BytesOf(key), static_cast<int>(key.size())) &&
           EVP_CipherUpdate(cipher, text.data(), &length, text.data(), static_cast<int>(text.size())) &&
           (direction == Encrypting || EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_SET_TAG, TagSize, tag)) &&
           EVP_CipherFinal_ex(cipher, text.data() + text.size(), &length) > 0 &&
           (direction == Decrypting || EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_GET_TAG, TagSize, tag));
}

}

bool StoredSecret::IsEncrypted(std::string_view stored) { return stored.starts_with(Mark); }

std::string StoredSecret::Encrypt(std::string_view key, std::string_view text)
{
    auto bytes = RandomBytes(NonceSize);
    bytes.resize(NonceSize + TagSize);
    bytes.insert(bytes.end(), text.begin(), text.end());
    if (!RunCipher(Encrypting, key, bytes))
        throw InvalidOperationError("What is stored as " + std::string(key) + " cannot be encrypted.");
    return std::string(Mark) + Basis::ToHexString(bytes);
}

std::optional<std::string> StoredSecret::Decrypt(std::string_view key, std::string_view stored)
{
    auto bytes = IsEncrypted(stored) ? FromHex(stored.substr(Mark.size())) : std::nullopt;
    if (!bytes || bytes->size() < NonceSize + TagSize || !RunCipher(Decrypting, key, *bytes))
        return {};
    return std::string(bytes->begin() + NonceSize + TagSize, bytes->end());
}

}
