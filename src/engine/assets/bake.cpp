#include "engine/assets/bake.h"

#include "engine/assets/payload_files.h"
#include "engine/base/error.h"

#include <fmt/format.h>

namespace Lib::Engine
{

// FNV-1a. The length goes in too, so that bytes cannot move from one part to the next unnoticed.
void SourceHash::Add(std::string_view bytes)
{
    constexpr std::uint64_t prime = 0x100000001b3;
    for (char byte : bytes)
        _value = (_value ^ static_cast<std::uint8_t>(byte)) * prime;
    _value = (_value ^ bytes.size()) * prime;
}

std::string SourceHash::Text() const { return fmt::format("{:016x}", _value); }

void Bake::WritePayload(std::string path, std::string_view bytes) { WriteFile(std::move(path), PackPayload(bytes)); }

AssetStore& Bake::Content() const
{
    if (!_content)
        throw InvalidOperationError("Only a bake on the main thread may look at the content.");
    return *_content;
}

}
