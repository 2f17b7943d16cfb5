/*
 * Builds a table from default configs to their variants by flag, and picks from it. MapABConfigs
 * goes through the paths that carry a flag, finds the path of the default for each, and pairs
 * first the main objects and then the nested ones by name. AddABMapping admits a pair when both
 * are marked as A/B configs and have the same type. GetConfig reads the table, and falls back to
 * the default unless exactly one of the given flags has a variant.
 */
#include "config/ab/ab_config_mapping_provider.h"

#include "config/ab/ab_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_table.h"
#include "engine_support/scene/ab_parsing.h"

#include <unordered_set>

namespace Mechanic
{

using Lib::Engine::ABParsing;
using Lib::Engine::Asset;
using Lib::Engine::Object;
using Lib::Engine::TypeOf;
using Lib::Engine::Logging::DebugLogger;

namespace
{

bool IsABConfig(const Object& object) { return TypeOf(object).Is(TypeOf<IABConfig>()); }

// Nested objects are paired by name, so equal names at one path make the pairing ambiguous. This
// reports them and changes nothing.
void ReportEqualNames(const ABConfigMappingProvider::Paths& paths)
{
    std::unordered_set<std::string_view> names;
    for (auto& [path, objects] : paths)
    {
        // Names have to differ within a path; different paths may repeat them.
        names.clear();
        for (auto* object : objects)
            if (IsABConfig(*object) && !names.insert(object->Name()).second)
                DebugLogger::LogError("Two objects with name " + object->Name() + " at " + path + "!");
    }
}

}

// The main asset is the one whose name ends the path, as Gun does for Weapons/Gun. Null if none
// fits; if several do, each further one is logged and the last wins.
Object* GetMainAsset(const std::vector<Object*>& objects, std::string_view path)
{
    Object* main = nullptr;
    for (auto* object : objects)
    {
        if (!path.ends_with(object->Name()))
            continue;
        if (main)
            DebugLogger::LogError(
                Lib::Engine::Format("Two main assets {0} and {1} at one path {2}", main->Text(), object->Text(), path));
        main = object;
    }
    return main;
}

void ABConfigMappingProvider::MapABConfigs(const Paths& pathsToResources)
{
    ReportEqualNames(pathsToResources);
    for (auto& [path, objects] : pathsToResources)
    {
        const auto [defaultPath, variantFlag] = ABParsing::Parse(path);
        if (!variantFlag)
            continue;
        auto* defaults = pathsToResources.Find(defaultPath);
        if (!defaults)
        {
            DebugLogger::LogError("No default asset at " + std::string(defaultPath) + " for AB asset at " + path + ".");
            continue;
        }
        const std::string flag(*variantFlag);
        auto* mainVariant = GetMainAsset(objects, path);
        auto* mainDefault = GetMainAsset(*defaults, defaultPath);
        // Either may be null here; AddABMapping drops such a pair.
        AddABMapping(mainDefault, mainVariant, flag, path);
        MapNested(objects, *defaults, mainVariant, mainDefault, flag, path);
    }
}

void ABConfigMappingProvider::MapNested(const std::vector<Object*>& variants, const std::vector<Object*>& defaults,
                                        const Object* mainVariant, const Object* mainDefault, const std::string& flag,
                                        const std::string& variantPath)
{
    for (auto* variant : variants)
    {
        if (variant == mainVariant)
            continue;
        const auto [name, ownFlag] = ABParsing::Parse(variant->Name());
        // Logged but not skipped: the object is still mapped under the flag of the path.
        if (ownFlag && *ownFlag != flag)
            Lib::Engine::EngineLog::Error(variant, "Unexpected flag in nested object of {0}!", variantPath);
        // At a path with the flag fast, a nested Bonus or Bonus#fast is taken as the variant of
        // the default's nested Bonus. The main default is left out, as it has been paired already.
        for (auto* nested : defaults)
            if (nested != mainDefault && (nested->Name() == variant->Name() || nested->Name() == name))
                AddABMapping(nested, variant, flag, variantPath);
    }
}

void ABConfigMappingProvider::AddABMapping(Object* defaultConfig, Object* variant, const std::string& flag,
                                           const std::string& variantPath)
{
    // Not everything at a path has to be an A/B config, so such pairs are passed over without a
    // log.
    if (!defaultConfig || !variant || !IsABConfig(*defaultConfig) || !IsABConfig(*variant))
        return;
    auto &defaultType = TypeOf(*defaultConfig), &variantType = TypeOf(*variant);
    // AB<T> turns the result into T* with a static_cast, which wouldn't notice a wrong class, so a
    // differing type must not get into the table.
    if (&defaultType != &variantType)
    {
        DebugLogger::LogError(Lib::Engine::Format("Default asset type {0} differs from AB asset type {1} at {2}",
                                                  defaultType.Name, variantType.Name, variantPath));
        return;
    }
    _defaultToVariants.GetOrAdd(dynamic_cast<Asset*>(defaultConfig)).Add(flag, dynamic_cast<Asset*>(variant));
}

Asset* ABConfigMappingProvider::GetConfig(Asset* defaultConfig, std::span<const std::string> flags,
                                          const std::string& typeName) const
{
    if (!defaultConfig || flags.empty())
        return defaultConfig;
    // AddABMapping lets no unmarked config into the table, so a lookup could find nothing.
    if (!IsABConfig(*defaultConfig))
    {
        DebugLogger::LogError("Trying to get an AB variant of " + typeName);
        return defaultConfig;
    }
    auto* variants = _defaultToVariants.Find(defaultConfig);
    if (!variants)
        return defaultConfig;

    const std::string* active = nullptr;
    Asset* chosen = defaultConfig;
    // Goes on after the first hit in order to notice a second. With variants for a and b, the
    // flags {a, c} give that for a, while {a, b} give the default, in either order. A flag listed
    // twice counts as two hits.
    for (auto& flag : flags)
    {
        auto* variant = variants->Find(flag);
        if (!variant)
            continue;
        if (active)
        {
            DebugLogger::LogError("Two config variants of " + defaultConfig->Name() +
                                  " activated at the same time in flags " + flag + " and " + *active +
                                  ". Using default instead...");
            return defaultConfig;
        }
        active = &flag;
        chosen = *variant;
    }
    return chosen;
}

}
