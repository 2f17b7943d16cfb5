/*
 * Picks a currency's icon by amount from thresholds that may come in any order, or its one small
 * icon.
 */
#include "config/meta/currency_icon_config.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

Image CurrencyIconConfig::GetIcon(Store::Model::CurrencyType type, std::uint32_t amount) const
{
    auto* items = _currencies.Find(type);
    // Must precede the search: on an empty list min_element gives the end, which can't be
    // dereferenced.
    if (!items || items->empty())
        throw Lib::Engine::InvalidOperationError(Lib::Engine::Format("new icon setup for currency of type {0}", type));

    auto* best = &*std::ranges::min_element(*items, {}, &Item::Amount);
    // Both comparisons are strict: with thresholds 0, 100 and 500, an amount of 100 shows the icon
    // of 0, and 101 that of 100.
    for (auto& item : *items)
        if (item.Amount < amount && item.Amount > best->Amount)
            best = &item;
    return best->Icon;
}

Image CurrencyIconConfig::GetSmallIcon(Store::Model::CurrencyType type) const
{
    auto* icon = _smallIcons.Find(type);
    return icon ? *icon : Image();
}

void CurrencyIconConfig::Item::Describe(TypeBuilder<CurrencyIconConfig::Item>& type)
{
    type.Define({FIELD(Amount), FIELD(Icon)});
}

void CurrencyIconConfig::Describe(TypeBuilder<CurrencyIconConfig>& type)
{
    type.Define<Asset>({FIELD(_currencies), FIELD(_smallIcons)});
}

}
