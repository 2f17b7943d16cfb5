#pragma once

#include "config/forward.h"
#include "config/loot/loot_drop.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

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

    // The same as the last child of a pooled carrier, which has an entity; returns the carrier.
    Lib::Engine::SceneNode& CreateSceneNodeEntity() const;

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
