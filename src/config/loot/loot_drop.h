#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/describe/forward.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Anything that an entry of a drop table can hold.
class ILootDropTableMember
{
public:
    virtual ~ILootDropTableMember() = default;
    static void Describe(Lib::Engine::TypeBuilder<ILootDropTableMember>& type);
};

// Anything that can be given as loot.
class ILootDrop : public ILootDropTableMember
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ILootDrop>& type);
};

// The references to configs that can themselves stand in a drop table.
class ABLootDropTable : public AB<LootDropTable>, public ILootDropTableMember
{
public:
    using AB::AB;
    static void Describe(Lib::Engine::TypeBuilder<ABLootDropTable>& type);
};

class ABLootConfig : public AB<LootConfig>, public ILootDrop
{
public:
    using AB::AB;
    static void Describe(Lib::Engine::TypeBuilder<ABLootConfig>& type);
};

class ABItemColorConfig : public AB<ItemColorConfig>, public ILootDrop
{
public:
    using AB::AB;
    static void Describe(Lib::Engine::TypeBuilder<ABItemColorConfig>& type);
};

class ABPlayerClassConfig : public AB<PlayerClassConfig>, public ILootDrop
{
public:
    using AB::AB;
    static void Describe(Lib::Engine::TypeBuilder<ABPlayerClassConfig>& type);
};

}
