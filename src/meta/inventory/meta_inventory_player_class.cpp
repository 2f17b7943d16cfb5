#include "meta/inventory/meta_inventory_player_class.h"

namespace Mechanic::Inventory::Model
{

static std::optional<std::int32_t> AtLevel(const std::vector<std::int32_t>& perLevel, std::int32_t level)
{
    if (level < 1 || level > std::ssize(perLevel))
        return std::nullopt;
    return perLevel[std::size_t(level - 1)];
}

MetaInventoryPlayerClass MetaInventoryPlayerClass::FromConfig(const Configs::PlayerClassConfig& config, bool isBlocked)
{
    MetaInventoryPlayerClass playerClass(0, config, isBlocked);
    playerClass.IsViewed = true;
    return playerClass;
}

std::optional<std::int32_t> MetaInventoryPlayerClass::TokenRequirement() const
{
    return AtLevel(Config->TokenRequirementPerLevel, Level);
}

std::optional<std::int32_t> MetaInventoryPlayerClass::LevelUpFee() const { return AtLevel(Config->FeePerLevel, Level); }

bool MetaInventoryPlayerClass::IsLevelUpAvailable() const
{
    const auto required = TokenRequirement();
    return required && Tokens >= *required;
}

bool MetaInventoryPlayerClass::IsLevelUpAvailableAndEnoughCurrency(std::int32_t softCurrency) const
{
    const auto fee = LevelUpFee().value_or(0);
    return IsLevelUpAvailable() && fee > 0 && softCurrency >= fee;
}

float MetaInventoryPlayerClass::ProgressToNextLevel() const
{
    const auto required = TokenRequirement();
    if (!required)
        return 0;
    return *required > 0 ? float(Tokens) / float(*required) : 1;
}

std::string MetaInventoryPlayerClass::ToString() const
{
    return Lib::Engine::Format("MetaClass({0}, {1})", Id, MetaUid());
}

}
