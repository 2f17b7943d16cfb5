/*
 * Collects the settings that all loot shares, as plain data with defaults. LootConfig reads the
 * templates and the maps by grade when it builds models, and the comparison of items reads the
 * grade margin.
 */
#pragma once

#include "engine/assets/ref.h"
#include "engine/base/color.h"
#include "engine/base/curve.h"
#include "engine/base/ordered_map.h"
#include "engine/describe/forward.h"

#include <cstdint>

namespace Lib::Engine
{

class SceneNode;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What holds for all loot; a part of the root config. Times are in seconds.
struct GeneralLootConfig
{
    float CollectingRadius = 2.5f;
    float DropLootRadius = 2;
    float AutolootTimerDuration = 1.5f;
    // Added to the grade of the worn item before a strict comparison: at 0 one grade more is
    // enough, at 1 it takes two.
    float LootIsBetterFromAnotherFamilyGradeDifference = 0;
    bool EnableLootIgnoreDuration = false;
    float IgnoreFilterDuration = 5;

    // icons on the screen push each other away
    std::int32_t LootIconRepulseIterations = 6;
    float LootIconPaddingSize = 3;
    float RepulseLootIconSpeed = 100;
    float RepulseLootIconMaxSpeedFactor = 2.5f;
    float AttractIconSpeed = 80;

    // the ways of flying loot
    Lib::Engine::Curve PickUpFlyingLootCurveXZ;
    Lib::Engine::Curve PickUpFlyingLootCurveY;
    float PickUpFlyingLootDuration = 0.6f;
    Lib::Engine::Curve DropFlyingLootCurveXZ;
    Lib::Engine::Curve DropFlyingLootCurveY;
    float DropFlyingLootDuration = 0.3f;

    // templates
    Lib::Engine::Ref<Lib::Engine::SceneNode> PickUpConsumableEffect;
    // The carrier that a loot model is put under when it needs an entity.
    Lib::Engine::Ref<Lib::Engine::SceneNode> LootSceneNodeEntity;
    Lib::Engine::Ref<Lib::Engine::SceneNode> FlyingLootView;

    std::uint16_t ShinyWeaponsGrade = 4;
    // A grade without an entry gets a colour of all zeros on its model.
    Lib::Engine::Map<std::uint16_t, Lib::Engine::Color> ColorByLootGrade;
    // A grade without an entry, or with an empty reference, simply has no effect.
    Lib::Engine::Map<std::uint16_t, Lib::Engine::Ref<Lib::Engine::SceneNode>> EffectByLootGrade;

    static void Describe(Lib::Engine::TypeBuilder<GeneralLootConfig>& type);
};

}
