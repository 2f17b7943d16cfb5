/*
 * Describes the two roles that loot can have in a drop table and the references that carry them.
 * Each reference type is an AB<Config> and a role at once, and one template describes them all, so
 * that an entry can hold any of them through the common base ILootDropTableMember.
 */
#include "config/loot/loot_drop.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

// The reference is a base of the object, not a member; its text stands for the whole.
template <class Config, class Role, class Reference>
static void DescribeReference(TypeBuilder<Reference>& type)
{
    // The offset is computed because the reference has two bases, and AB<Config> need not start
    // where the object does.
    type.template Define<Role>({{
        .Name = "_defaultConfig",
        .Type = Lib::Engine::TypePointer<AB<Config>>,
        .Offset = Lib::Engine::BaseOf<Reference, AB<Config>>().Offset,
        .IsWhole = true,
    }});
}

// Without fields, but still described, since other types name these roles as their bases.
void ILootDropTableMember::Describe(TypeBuilder<ILootDropTableMember>& type) { type.Define({}); }
void ILootDrop::Describe(TypeBuilder<ILootDrop>& type) { type.Define<ILootDropTableMember>({}); }

void ABLootDropTable::Describe(TypeBuilder<ABLootDropTable>& type)
{
    // A table can stand in an entry but is no loot itself, so it gets the wider role instead of
    // ILootDrop.
    DescribeReference<LootDropTable, ILootDropTableMember>(type);
}
void ABLootConfig::Describe(TypeBuilder<ABLootConfig>& type) { DescribeReference<LootConfig, ILootDrop>(type); }
void ABItemColorConfig::Describe(TypeBuilder<ABItemColorConfig>& type)
{
    DescribeReference<ItemColorConfig, ILootDrop>(type);
}
void ABPlayerClassConfig::Describe(TypeBuilder<ABPlayerClassConfig>& type)
{
    DescribeReference<PlayerClassConfig, ILootDrop>(type);
}

}
