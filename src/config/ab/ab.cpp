/*
 * Resolves a config reference to its variant and holds the flags of the process. Setting the flags
 * raises a version; a reference compares it with that of its last lookup and asks the mapping
 * again when they differ.
 */
#include "config/ab/ab.h"

#include "config/ab/ab_config_mapping_provider.h"
#include "config/app_settings/app_settings.h"
#include "config/resources/resource_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Lib::Engine
{

// Set replaces the whole reference, so its version is 0 again and the next read looks the variant
// up anew.
const PointerOps ABReferenceOps{
    .Get = [](const void* slot) -> void* { return static_cast<const Mechanic::ABReference*>(slot)->Default(); },
    .Set =
        [](void* slot, void* object) {
            *static_cast<Mechanic::ABReference*>(slot) = Mechanic::ABReference(static_cast<Asset*>(object));
        },
    .Target = TypePointer<Asset>,
};

}

namespace Mechanic
{

void IABConfig::Describe(Lib::Engine::TypeBuilder<IABConfig>& type) { type.Define<IImportableConfig>({}); }

void ABReference::Resolve(const Lib::Engine::TypeInfo& type) const
{
    auto& flags = ABConfigContext::Flags();
    // without flags nobody has to know the preload: configs made by code work too
    _config = _defaultConfig && !flags.empty()
                  ? Lib::Engine::Resources::ResourceProvider::Instance().ABMapping().GetConfig(
                        _defaultConfig, flags, type.Class ? type.Class->Name : _defaultConfig->Text())
                  : _defaultConfig;
    _lastFlagsVersion = ABConfigContext::Version();
}

void ABConfigContext::StaticInit() { SetClientFlags({}); }

void ABConfigContext::SetClientFlags(std::vector<std::string> flags)
{
    _flags = std::move(flags);
    // Raised even if the flags are the same as before, which costs each reference in use one more
    // lookup.
    ++_version;
}

void ABConfigContext::SetServerFlags(std::vector<std::string> flags)
{
    if (App::Settings::AppSettings::ShouldRunOnlyServer())
        return SetClientFlags(std::move(flags));
    // One-sided: with {a} on the client and {a, b} from the server it logs b, the other way round
    // nothing. Neither flags nor version change.
    for (auto& flag : flags)
        if (std::ranges::find(_flags, flag) == _flags.end())
            Lib::Engine::Logging::DebugLogger::LogError("Mismatching flags between client and server! " + flag);
}

}
