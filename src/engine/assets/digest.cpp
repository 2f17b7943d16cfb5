#include "engine/assets/digest.h"

#include <fmt/ranges.h>
#include <openssl/sha.h>

namespace Lib::Engine
{

std::string DigestOf(std::string_view bytes)
{
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

}
