/*
 * Builds the scene nodes for loot that lies on the map, drops or flies to its taker. Each node
 * comes from the ObjectPool: first the model, then, for wearable items, the colour and effect of
 * the grade, and last the carrier or flying view where one is needed. The override flag swaps the
 * models and switches the grade's looks off. Settings shared by all loot are read from the current
 * game config at each use.
 */
#include "config/loot/loot_config.h"

#include "battle/foundation/audio/audio_key.h"
#include "config/ab/ab_config.h"
#include "config/abilities/consumable_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"
#include "engine/render/material.h"
#include "engine/render/mesh_renderer.h"
#include "engine_support/pooling/object_pool.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Quaternion;
using Lib::Engine::SceneNode;
using Lib::Engine::Vector3;
using Lib::Engine::Pooling::ObjectPool;

static const GeneralLootConfig& General() { return GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig; }

static void SetColorToSceneNode(SceneNode& node, const Lib::Engine::Color& color)
{
    // Kept between calls to reuse its memory, hence the clear() before each search. Being shared,
    // it also ties this function to one thread at a time.
    static std::vector<Lib::Engine::MeshRenderer*> renderers;
    renderers.clear();
    node.FindComponentsBelow(renderers);

    for (auto* renderer : renderers)
        if (auto material = renderer->OwnMaterial())
            material->SetMainColor(color);
}

void LootConfig::AddEffects(SceneNode& model) const
{
    // Loot without an item, or with one that can't be worn, has no grade and leaves here
    // unchanged.
    auto* wearable = dynamic_cast<const AWearableItemConfig*>(ItemConfig);
    if (!wearable || _overrideModelAndEffects)
        return;

    auto* color = General().ColorByLootGrade.Find(wearable->Grade);
    // The colour is set even for a grade that has none in the map, so that a reused model doesn't
    // depend on what an earlier use gave it.
    SetColorToSceneNode(model, color ? *color : Lib::Engine::Color{0, 0, 0, 0});

    // The map may lack the grade or hold an empty reference; both mean no effect.
    if (auto* effect = General().EffectByLootGrade.Find(wearable->Grade); effect && *effect)
        ObjectPool::Take(*effect, &model);
}

SceneNode& LootConfig::CreateSceneNode(SceneNode* parent) const
{
    SceneNode& model = ObjectPool::Take(Model(), parent);
    AddEffects(model);
    return model;
}

SceneNode& LootConfig::CreateSceneNode(const Vector3& position, const Quaternion& rotation) const
{
    SceneNode& model = ObjectPool::Take(Model(), position, rotation, nullptr);
    AddEffects(model);
    return model;
}

SceneNode& LootConfig::CreateSceneNodeDrop(const Vector3& position, const Quaternion& rotation) const
{
    return ObjectPool::Take(General().FlyingLootView, &CreateSceneNode(position, rotation));
}

SceneNode* LootConfig::CreateSceneNodePickUp(const Vector3& position, const Quaternion& rotation) const
{
    // With the override on, only _pickUpLootModel decides and the kind of item is ignored. With it
    // off, only consumables fly: a weapon gives null, but the same weapon with the override and a
    // pick-up model is shown.
    const bool isUsedUp = dynamic_cast<const AConsumableConfig*>(ItemConfig) != nullptr;
    if (_overrideModelAndEffects ? !_pickUpLootModel : !isUsedUp)
        return nullptr;

    // The override takes its model straight from the pool, as CreateSceneNode would use Model(),
    // which is then the one for drops.
    SceneNode& model = _overrideModelAndEffects ? ObjectPool::Take(_pickUpLootModel, position, rotation, nullptr)
                                                : CreateSceneNode(position, rotation);
    if (!_overrideModelAndEffects && General().PickUpConsumableEffect)
        ObjectPool::Take(General().PickUpConsumableEffect, &model);
    return &ObjectPool::Take(General().FlyingLootView, &model);
}

SceneNode& LootConfig::CreateSceneNodeEntity() const
{
    // Checked before anything is taken from the pool, so the error leaves no empty carrier in the
    // scene.
    if (!Model())
        throw Lib::Engine::InvalidOperationError(Name() + " has no model.");

    SceneNode& carrier = ObjectPool::Take(General().LootSceneNodeEntity.Get(), nullptr);
    CreateSceneNode(&carrier);
    return carrier;
}

bool LootConfig::IsInteractive() const
{
    // A null ItemConfig fails the cast too, so loot without an item counts as interactive.
    auto* powerUp = dynamic_cast<const PowerUpConfig*>(ItemConfig);
    return !powerUp || powerUp->Has(PowerUpType::Interactive);
}

void LootConfig::Describe(Lib::Engine::TypeBuilder<LootConfig>& type)
{
    type.Define<Lib::Engine::Asset, ILootDrop, IABConfig>({
        FIELD(_model),
        FIELD(IsVisibleOnMinimap),
        FIELD(MinimapIconBlueprint),
        FIELD(IsAlwaysVisibleOnMinimap),
        FIELD(PickupAudioKey, .Json = "_pickupAudioKey"),
        FIELD(_overrideModelAndEffects),
        FIELD(_dropLootModel),
        FIELD(_pickUpLootModel),
        FIELD(ItemConfig, .Json = "_itemConfig", .Former = "itemConfig"),
    });
}

}
