/*
 * Tells the engine which fields the local meta rules and their offers have; no rule is applied
 * here.
 */
#include "config/meta/local_meta_rules.h"

#include "config/ab/ab_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/offers_config.h"
#include "config/meta/store_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void LocalMetaRules::Offer::Describe(Lib::Engine::TypeBuilder<Offer>& type)
{
    type.Define({FIELD(Preset), FIELD(TitleKey), FIELD(Product), FIELD(Days), FIELD(Repeats), FIELD(TextKeys)});
}

void LocalMetaRules::Describe(Lib::Engine::TypeBuilder<LocalMetaRules>& type)
{
    // IABConfig is named beside Asset in the description, although the class itself derives from
    // Asset alone.
    type.Define<Asset, IABConfig>({
        FIELD(NewAccountFlags),
        FIELD(FirstLootBox),
        FIELD(TokensForOwnedClass),
        FIELD(Offers),
        FIELD(RivalStartSpread),
        FIELD(RivalPointsPerDay),
    });
}

}
