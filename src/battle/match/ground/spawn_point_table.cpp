#include "battle/match/ground/spawn_point_table.h"

#include "battle/actors/chest_config.h"
#include "battle/actors/monster_config.h"
#include "config/ab/ab_config.h"
#include "config/loot/loot_config.h"
#include "core/math/weighted_random_roll.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Lib::Engine;
using namespace Configs;
using namespace Configs::Actor;

template <class TConfig>
std::uint32_t ASpawnPointTable<TConfig>::GetNearestCategory(std::uint32_t category) const
{
    std::uint32_t nearest = MIN_CATEGORY;
    for (auto& entry : _categoryConfigs)
        if (entry.Key <= category)
            nearest = std::max(nearest, entry.Key);
    return nearest;
}

template <class TConfig>
TConfig* ASpawnPointTable<TConfig>::GetConfigByCategory(std::uint32_t category) const
{
    auto* items = _categoryConfigs.Find(GetNearestCategory(category));
    auto* item = items ? Mathematics::WeightedRandomRoll::Roll(*items) : nullptr;
    return item ? item->Config : nullptr;
}

template <class TConfig>
void ASpawnPointTable<TConfig>::WeightedItem::Describe(TypeBuilder<WeightedItem>& type)
{
    type.Define({FIELD(Config), FIELD(Weight)});
}

template <class TConfig>
void ASpawnPointTable<TConfig>::Describe(TypeBuilder<ASpawnPointTable>& type)
{
    type.template Define<Asset, IABConfig>({
        FIELD(_categoryConfigs),
        FIELD(GizmosColor),
        FIELD(GizmosScale),
    });
}

template class ASpawnPointTable<ActorConfig>;
template class ASpawnPointTable<ChestConfig>;
template class ASpawnPointTable<MonsterConfig>;
template class ASpawnPointTable<LootConfig>;

void ActorSpawnPointTable::Describe(TypeBuilder<ActorSpawnPointTable>& type) { type.Define<ASpawnPointTable>({}); }
void ChestSpawnPointTable::Describe(TypeBuilder<ChestSpawnPointTable>& type) { type.Define<ASpawnPointTable>({}); }
void MonsterSpawnPointTable::Describe(TypeBuilder<MonsterSpawnPointTable>& type) { type.Define<ASpawnPointTable>({}); }
void LootSpawnPointTable::Describe(TypeBuilder<LootSpawnPointTable>& type) { type.Define<ASpawnPointTable>({}); }

}
