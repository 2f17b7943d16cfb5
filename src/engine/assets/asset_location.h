#pragma once

#include "engine/describe/class_info.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Lib::Engine
{

enum class PackLoadMode
{
    RequestedAssets,
    AllAssets // of the pack and those it depends on, before the first one is given out
};
void Describe(EnumBuilder<PackLoadMode>& values);

// How a content pack is fetched.
struct ContentPackOptions
{
    std::string Name;
    std::string Hash;         // of this version; empty: the pack has none
    std::uint32_t Crc = 0;    // 0: not checked
    std::int64_t Size = 0;    // in bytes
    std::int32_t Timeout = 0; // seconds without progress; 0: no limit
    std::int32_t RedirectLimit = -1;
    std::int32_t RetryCount = 0;
    PackLoadMode LoadMode = PackLoadMode::RequestedAssets;
    bool ChecksCachedCrc = false;        // also when it comes from a cache
    bool UsesWebRequestForFiles = false; // also when it is a local file
    bool ClearsOtherCachedVersions = false;

    static void Describe(TypeBuilder<ContentPackOptions>& type);
};

// A content pack, as authors describe it in content/packs.json and the content step completes it. Files whose
// bundle has no such description lie open in the content's folder.
struct PackDescription
{
    // Its path or url. Authors write what stands before the file's name.
    std::string Id;
    std::string Provider;                  // who brings the pack
    std::string AssetProvider;             // who takes the assets out of it
    std::vector<std::string> Dependencies; // names of the packs that its files refer to
    ContentPackOptions Options;

    static void Describe(TypeBuilder<PackDescription>& type);
};

// Where something that can be loaded is, and who brings it. Locations live as long as the catalogue runs.
struct AssetLocation
{
    // "Assets/Preloaded/UI/Row.blueprint"; a nested object has its name behind it: "Assets/UI/Atlas.asset[sword]".
    // Of a content pack its path or url.
    std::string InternalId;

    std::string Address{};            // "Preloaded/UI/Row"
    const ClassInfo* Class = nullptr; // of the main object; none when it is not known
    std::vector<std::string> Labels{};

    std::string Provider;                             // its id
    std::vector<const AssetLocation*> Dependencies{}; // content packs, its own one first
    std::shared_ptr<const ContentPackOptions> Options{};

    const std::string& ToString() const { return InternalId; }
};

}
