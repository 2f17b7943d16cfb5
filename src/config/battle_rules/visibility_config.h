/*
 * Holds the numbers that govern hiding in bushes: radii, how long a mob goes on chasing a target
 * it has lost, and how long a fighter stays revealed. Other code can only read them through the
 * getters, while Describe gives the type builder access to the private fields.
 */
#pragma once

#include "core/struct/ranges.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Declared in the outer namespace on purpose: inside Visibility it would be a different class. The
// declaration is enough because only a pointer is held.
class StatusConfig;

}

namespace Mechanic::Battle::Impl::Shared::Configs::Visibility
{

// How bushes hide fighters. Times are in seconds.
class VisibilityConfig : public Lib::Engine::Asset
{
public:
    float BushesVisibleRadius() const { return _bushesVisibleRadius; }
    float BushesGrassBendRadius() const { return _bushesGrassBendRadius; }
    Lib::Struct::FloatRange MobsTimeToChaseAfterTargetNotVisible() const
    {
        return _mobsTimeToChaseAfterTargetNotVisible;
    }
    float VisibilityInBushesAfterAbilityUse() const { return _visibilityInBushesAfterAbilityUse; }
    float VisibilityInBushesAfterReceivingDamage() const { return _visibilityInBushesAfterReceivingDamage; }
    // shows players that they are hidden
    StatusConfig* InvisibleInBushesStatusConfig() const { return _invisibleInBushesStatusConfig; }

    static void Describe(Lib::Engine::TypeBuilder<VisibilityConfig>& type);

private:
    float _bushesVisibleRadius = 2;
    float _bushesGrassBendRadius = 2;
    // A range rather than one number: from 1.5 to 3 seconds unless the asset says otherwise.
    Lib::Struct::FloatRange _mobsTimeToChaseAfterTargetNotVisible{1.5f, 3};
    float _visibilityInBushesAfterAbilityUse = 1;
    float _visibilityInBushesAfterReceivingDamage = 1;
    // Null until it is set, and the getter passes it on as it is, so callers must expect null.
    StatusConfig* _invisibleInBushesStatusConfig = nullptr;
};

}
