/*
 * Computes digests with OpenSSL into arrays of fixed size and writes bytes as hexadecimal text.
 */
#include "core/basis/hash_utils.h"

#include "engine/base/error.h"

#include <openssl/evp.h>

namespace Lib::Basis
{

namespace
{

// `Size` must be the algorithm's own digest length. It is compared before hashing because
// EVP_Digest writes that many bytes into the array, whatever room there is; the length output is
// therefore not needed.
template <std::size_t Size>
std::array<std::uint8_t, Size> Digest(std::string_view src, const EVP_MD* algorithm)
{
    std::array<std::uint8_t, Size> digest;
    if (EVP_MD_size(algorithm) != Size ||
        !EVP_Digest(src.data(), src.size(), digest.data(), nullptr, algorithm, nullptr))
        throw Engine::NotSupportedError("A digest could not be computed.");
    return digest;
}

}

std::array<std::uint8_t, 16> Md5(std::string_view src) { return Digest<16>(src, EVP_md5()); }

std::string SHA1AsHexString(std::string_view src) { return ToHexString(Digest<20>(src, EVP_sha1())); }

std::string ToHexString(std::span<const std::uint8_t> bytes)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (std::uint8_t byte : bytes)
    {
        // The high half comes first, so 0x3F becomes "3F".
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

}
