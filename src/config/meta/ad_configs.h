#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/meta/meta_image.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// One place where the game offers a rewarded advertisement.
class AdPlacementConfig : public Lib::Engine::Asset
{
public:
    std::string MetaUid; // reported with each one that is shown
    std::string AndroidAdUnitId;
    std::string IOSAdUnitId;
    AB<Configs::CrateConfig> CrateConfig; // the reward

    // the same on every platform
    const std::string& AdUnitId() const { return IOSAdUnitId; }

    // The least amount, when all that the crate always drops is one currency: the shop shows it in place of a title.
    std::optional<std::int32_t> IsCurrencyOnly() const;

    static void Describe(Lib::Engine::TypeBuilder<AdPlacementConfig>& type);
};

class AdPlacementsConfig : public Lib::Engine::Asset
{
public:
    std::vector<AB<AdPlacementConfig>> Placements;

    // none for an unknown one
    AdPlacementConfig* GetConfigByMetaUid(std::string_view metaUid) const;

    static void Describe(Lib::Engine::TypeBuilder<AdPlacementsConfig>& type);
};

struct StoreAdPlacementData
{
    std::string TitleLocalizationKey;
    Image Icon;
    AB<AdPlacementConfig> PlacementConfig;

    static void Describe(Lib::Engine::TypeBuilder<StoreAdPlacementData>& type);
};

// The advertisements of the shop, in the order of its tiles.
class StoreAdPlacementsConfig : public Lib::Engine::Asset
{
public:
    std::vector<StoreAdPlacementData> Placements;

    static void Describe(Lib::Engine::TypeBuilder<StoreAdPlacementsConfig>& type);
};

// The crate that advertisements fill. Clients show it as the meta server reports it.
class AdMegacrateConfig : public Lib::Engine::Asset
{
public:
    std::int32_t ImpressionsRequired = 0; // 2 to 100
    Configs::CrateConfig* CrateConfig = nullptr;

    static void Describe(Lib::Engine::TypeBuilder<AdMegacrateConfig>& type);
};

}
