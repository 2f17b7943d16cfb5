#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "core/struct/ranges.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class OfferConfig;
class StoreProductConfig;

// The figures of the local meta server that no screen shows. Only that server reads them.
class LocalMetaRules : public Lib::Engine::Asset
{
public:
    struct Offer
    {
        OfferConfig* Preset = nullptr;
        std::string TitleKey;
        AB<StoreProductConfig> Product; // of type None; it carries price and discount
        std::int32_t Days = 1;
        // Periods follow each other for ever, weeks from Monday on. Otherwise there is one, from the account's
        // creation.
        bool Repeats = false;
        Lib::Engine::Map<std::string, std::string> TextKeys; // for the text elements of the preset

        static void Describe(Lib::Engine::TypeBuilder<Offer>& type);
    };

    std::vector<std::string> NewAccountFlags;
    AB<CrateConfig> FirstLootBox;
    std::int32_t TokensForOwnedClass = 0;
    std::vector<Offer> Offers;

    std::int32_t RivalStartSpread = 0; // how far from the player's points the rivals of a plain micro-league start
    Lib::Struct::IntRange RivalPointsPerDay; // what those of a staged one gain

    static void Describe(Lib::Engine::TypeBuilder<LocalMetaRules>& type);
};

}
