#pragma once

#include "config/forward.h"
#include "config/loot/loot_drop.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/base/vectors.h"

namespace Lib::Engine
{

class SceneNode;

}

namespace App::Client::Battle::Audio
{

class AudioKey;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// One kind of loot that can lie on the battle map.
class LootConfig : public Lib::Engine::Asset, public ILootDrop
{
public:
    using Template = Lib::Engine::Ref<Lib::Engine::SceneNode>;

    bool IsVisibleOnMinimap = false;
    Template MinimapIconBlueprint;
    bool IsAlwaysVisibleOnMinimap = false; // from any distance
    App::Client::Battle::Audio::AudioKey* PickupAudioKey = nullptr;

    // what it gives; none for loot that is no item
    IItemConfig* ItemConfig = nullptr;

    // how it lies on the map
    const Template& Model() const { return _overrideModelAndEffects ? _dropLootModel : _model; }

    // Its model from the pool, with the colour and the effect of the item's grade.
    Lib::Engine::SceneNode& CreateSceneNode(Lib::Engine::SceneNode* parent) const;

    Lib::Engine::SceneNode& CreateSceneNode(const Lib::Engine::Vector3& position,
                                            const Lib::Engine::Quaternion& rotation) const;

    // The same as the last child of a pooled carrier, which has an entity; returns the carrier.
    Lib::Engine::SceneNode& CreateSceneNodeEntity() const;

    // For a flight from there: a model with a pooled FlyingLootView below it, which is returned. Only what is used up,
    // or has a model for it, is seen flying to its taker; else the second is none.
    Lib::Engine::SceneNode& CreateSceneNodeDrop(const Lib::Engine::Vector3& position,
                                                const Lib::Engine::Quaternion& rotation) const;
    Lib::Engine::SceneNode* CreateSceneNodePickUp(const Lib::Engine::Vector3& position,
                                                  const Lib::Engine::Quaternion& rotation) const;

    // Only power-ups can be without it.
    bool IsInteractive() const;

    static void Describe(Lib::Engine::TypeBuilder<LootConfig>& type);

private:
    void AddEffects(Lib::Engine::SceneNode& model) const;

    Template _model;

    // shown instead, without the effects of the item's grade
    bool _overrideModelAndEffects = false;
    Template _dropLootModel;
    Template _pickUpLootModel;
};

}
