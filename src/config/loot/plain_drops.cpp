#include "config/loot/plain_drops.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Store::Model
{

void Describe(Lib::Engine::EnumBuilder<CurrencyType>& values)
{
    values.Define(
        {VALUE(None), VALUE(Hard, "hard"), VALUE(Soft, "soft"), VALUE(Real, "real"), VALUE(Lootpoints, "lootpoints")});
}

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

std::string_view CurrencyDrop::MetaUid() const
{
    switch (CurrencyType)
    {
    case Store::Model::CurrencyType::Hard:
        return "hard";
    case Store::Model::CurrencyType::Soft:
        return "soft";
    default:
        throw Lib::Engine::IndexError("CurrencyType");
    }
}

void APlainDrop::Describe(TypeBuilder<APlainDrop>& type) { type.Define<ILootDrop>({}); }
void CurrencyDrop::Describe(TypeBuilder<CurrencyDrop>& type) { type.Define<APlainDrop>({FIELD(CurrencyType)}); }
void ClassTokenDrop::Describe(TypeBuilder<ClassTokenDrop>& type) { type.Define<APlainDrop>({FIELD(PlayerClass)}); }
void BattlePassDrop::Describe(TypeBuilder<BattlePassDrop>& type) { type.Define<APlainDrop>({}); }
void BattlePassLevelsDrop::Describe(TypeBuilder<BattlePassLevelsDrop>& type) { type.Define<APlainDrop>({}); }

}
