#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/loot/plain_drops.h"
#include "config/meta/meta_image.h"
#include "engine/base/color.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How a reward is shown.
struct RewardUiParams
{
    std::string Title; // a key of the translations, or empty
    std::uint32_t Amount = 0;
    Image Icon;
    Lib::Engine::Color BackgroundColor;
};

// What a stage of the battle pass can give.
class IRewardItem
{
public:
    virtual ~IRewardItem() = default;

    // the table by which the meta server gives it
    virtual std::string DropTableMetaUid() const = 0;
    virtual RewardUiParams GetUiParams() const = 0;

    static void Describe(Lib::Engine::TypeBuilder<IRewardItem>& type);
};

class CurrencyReward final : public IRewardItem
{
public:
    Store::Model::CurrencyType Type = Store::Model::CurrencyType::Soft;
    std::uint32_t Amount = 0;

    std::string DropTableMetaUid() const override;
    RewardUiParams GetUiParams() const override;

    static void Describe(Lib::Engine::TypeBuilder<CurrencyReward>& type);
};

class CrateReward final : public IRewardItem
{
public:
    AB<CrateConfig> Crate;

    std::string DropTableMetaUid() const override;
    RewardUiParams GetUiParams() const override;

    static void Describe(Lib::Engine::TypeBuilder<CrateReward>& type);
};

// One item that an account can own. Other loot is a NotSupportedError.
class LootReward final : public IRewardItem
{
public:
    AB<LootConfig> Loot;

    const AWearableMetaItemConfig& Item() const;

    std::string DropTableMetaUid() const override;
    RewardUiParams GetUiParams() const override;

    static void Describe(Lib::Engine::TypeBuilder<LootReward>& type);
};

// It may be empty, and shows nothing then.
struct Reward
{
    std::unique_ptr<IRewardItem> Item;

    Image Icon() const { return UiParams().Icon; }
    std::string Title() const { return UiParams().Title; }
    std::uint32_t Amount() const { return UiParams().Amount; }
    Lib::Engine::Color BackgroundColor() const { return UiParams().BackgroundColor; }

    RewardUiParams UiParams() const { return Item ? Item->GetUiParams() : RewardUiParams(); }

    static void Describe(Lib::Engine::TypeBuilder<Reward>& type);
};

}
