#pragma once

#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"

#include <span>
#include <string>
#include <vector>

namespace Mechanic
{

// Knows the A/B variants of configs. A variant is the asset at the default's path with "#" and a flag behind
// it; objects nested in its file are variants of those nested in the default's file.
class ABConfigMappingProvider
{
public:
    using Asset = Lib::Engine::Asset;
    using Paths = Lib::Engine::Map<std::string, std::vector<Lib::Engine::Object*>>;
    using Variants = Lib::Engine::Map<std::string, Asset*>; // by flag

    // Of all preloaded files, once. Mistakes are logged and leave the default in use; two variants of one config
    // for the same flag are an ArgumentError.
    void MapABConfigs(const Paths& pathsToResources);

    // The variant for the one flag that has one; the default when none or several have. `typeName` is for the log.
    Asset* GetConfig(Asset* defaultConfig, std::span<const std::string> flags, const std::string& typeName) const;

    template <class T>
    T* GetConfig(T* defaultConfig, std::span<const std::string> flags) const
    {
        return static_cast<T*>(GetConfig(defaultConfig, flags, Lib::Engine::ShortTypeName(typeid(T))));
    }

    // in preload order
    template <class T>
    std::vector<T*> GetVariants(const T& defaultConfig) const
    {
        std::vector<T*> variants;
        if (auto* known = _defaultToVariants.Find(&defaultConfig))
            for (auto& [flag, variant] : *known)
                variants.push_back(static_cast<T*>(variant));
        return variants;
    }

    template <class T>
    std::vector<T*> GetVariantsAndSelf(T& defaultConfig) const
    {
        auto configs = GetVariants(defaultConfig);
        configs.insert(configs.begin(), &defaultConfig);
        return configs;
    }

    const Lib::Engine::Map<const Asset*, Variants>& DefaultToVariants() const { return _defaultToVariants; }

private:
    void MapNested(const std::vector<Lib::Engine::Object*>& variants, const std::vector<Lib::Engine::Object*>& defaults,
                   const Lib::Engine::Object* mainVariant, const Lib::Engine::Object* mainDefault,
                   const std::string& flag, const std::string& variantPath);
    void AddABMapping(Lib::Engine::Object* defaultConfig, Lib::Engine::Object* variant, const std::string& flag,
                      const std::string& variantPath);

    Lib::Engine::Map<const Asset*, Variants> _defaultToVariants;
};

// The asset of a file, the others being nested in it: the one whose name the path ends with.
Lib::Engine::Object* GetMainAsset(const std::vector<Lib::Engine::Object*>& objects, std::string_view path);

}
