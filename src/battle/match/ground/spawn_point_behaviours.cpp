#include "battle/match/ground/spawn_point_behaviours.h"

#include "battle/actors/chest_config.h"
#include "battle/actors/monster_config.h"
#include "battle/match/ground/displaced_model_proxy.h"
#include "config/loot/loot_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rotation.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Lib::Engine;
using namespace Configs;
using namespace Configs::Actor;

template <class TConfig>
TConfig* ASpawnPointBehaviourBase<TConfig>::GetConfigByCategory(std::uint32_t category) const
{
    if (!spawnPointTable)
        return _config.Config();
    return AB<TConfig>(spawnPointTable->GetConfigByCategory(category)).Config();
}

template <class TConfig>
void ASpawnPointBehaviourBase<TConfig>::Describe(TypeBuilder<ASpawnPointBehaviourBase>& type)
{
    type.template Define<SceneBehaviour>({
        FIELD(_config),
        FIELD(SpawnBySystem),
        FIELD(spawnPointTable),
    });
}

template class ASpawnPointBehaviourBase<ActorConfig>;
template class ASpawnPointBehaviourBase<ChestConfig>;
template class ASpawnPointBehaviourBase<MonsterConfig>;
template class ASpawnPointBehaviourBase<LootConfig>;

void ActorSpawnPointBehaviour::Describe(TypeBuilder<ActorSpawnPointBehaviour>& type)
{
    type.Define<ASpawnPointBehaviourBase>({});
}

void ChestSpawnPointBehaviour::Describe(TypeBuilder<ChestSpawnPointBehaviour>& type)
{
    type.Define<ASpawnPointBehaviourBase>({});
}

void MonsterSpawnPointBehaviour::Describe(TypeBuilder<MonsterSpawnPointBehaviour>& type)
{
    type.Define<ASpawnPointBehaviourBase>({});
}

Quaternion LootSpawnPointBehaviour::ModelRotationDisplacement() const { return FromEuler(_modelRotationDisplacement); }

void LootSpawnPointBehaviour::DisplaceModel(SceneNode& model) const
{
    if (auto proxy = model.FindComponent<DisplacedModelProxy>())
        proxy->Displace(_modelPositionDisplacement, _modelRotationDisplacement);
}

void LootSpawnPointBehaviour::Describe(TypeBuilder<LootSpawnPointBehaviour>& type)
{
    type.Define<ASpawnPointBehaviourBase>({
        FIELD(Category),
        FIELD(CalculateChanceBySystem),
        FIELD(_modelPositionDisplacement),
        FIELD(_modelRotationDisplacement),
    });
}

}
