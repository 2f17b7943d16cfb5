/*
 * Registers one shared instance of each pack and asset provider with the ResourceManager. The
 * names are plain strings, not derived from the classes: renaming a class leaves its key as it
 * was, while changing a key must be matched wherever that provider is asked for by name.
 */
#include "engine_support/downloads/pack_providers.h"

#include "engine_support/downloads/bundled_asset_providers.h"
#include "engine_support/downloads/native_download_content_pack_provider.h"
#include "engine_support/downloads/quill_http_content_pack_provider.h"

namespace Lib::Engine::Assets::ResourceProviders
{

void AddPackProviders()
{
    ResourceManager::AddProvider("NativeDownloadContentPackProvider",
                                 std::make_shared<NativeDownloadContentPackProvider>());
    ResourceManager::AddProvider("FixedContentPackProvider", std::make_shared<FixedContentPackProvider>());
    ResourceManager::AddProvider("QuillHTTPContentPackProvider", std::make_shared<QuillHTTPContentPackProvider>());
    ResourceManager::AddProvider("UniversalBundledAssetProvider", std::make_shared<UniversalBundledAssetProvider>());
    ResourceManager::AddProvider("SyncBundledAssetProvider", std::make_shared<SyncBundledAssetProvider>());
}

}
