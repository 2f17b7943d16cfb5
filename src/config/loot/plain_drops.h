#pragma once

#include "config/loot/loot_drop.h"

#include <cstdint>
#include <string_view>

namespace Mechanic::Store::Model
{

enum class CurrencyType : std::int32_t
{
    None = 0,
    Hard = 1,
    Soft = 2,
    Real = 3,
    Lootpoints = 4,
};
void Describe(Lib::Engine::EnumBuilder<CurrencyType>& values);

}

// Loot that is no asset: it stands in the table itself and comes in amounts. Only the meta server gives it.
namespace Mechanic::Battle::Impl::Shared::Configs
{

class APlainDrop : public ILootDrop
{
public:
    static void Describe(Lib::Engine::TypeBuilder<APlainDrop>& type);
};

class CurrencyDrop final : public APlainDrop
{
public:
    Store::Model::CurrencyType CurrencyType = Store::Model::CurrencyType::None;

    // Only hard and soft currency can drop; another one is an IndexError.
    std::string_view MetaUid() const;

    static void Describe(Lib::Engine::TypeBuilder<CurrencyDrop>& type);
};

class ClassTokenDrop final : public APlainDrop
{
public:
    PlayerClassConfig* PlayerClass = nullptr;

    static void Describe(Lib::Engine::TypeBuilder<ClassTokenDrop>& type);
};

class BattlePassDrop final : public APlainDrop
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BattlePassDrop>& type);
};

class BattlePassLevelsDrop final : public APlainDrop
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BattlePassLevelsDrop>& type);
};

}
