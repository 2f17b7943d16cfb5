#pragma once

#include "ui/flying/flying_points.h"

// A reward bursts out of where it was given and flies to its counter. Kit/Flying/ has the settings.

namespace Lib::Engine::UI::FlyingItems
{

struct FlyingItemsAnimator
{
    // Nothing happens for less than one unit. The items are children of `parent`, and stand still while that is off.
    static void Animate(int units, SceneNode& parent, const FlyingAnimationSetting& setting,
                        FlyingOriginComponent& origin, FlyingDestinationComponent& destination,
                        Delegate<void()> onFirstReaction);
};

struct FlyingPointsSetting
{
    Ref<FlyingOriginComponent> Origin;
    Ref<FlyingDestinationComponent> Destination;

    static void Describe(TypeBuilder<FlyingPointsSetting>& type);
};

class FlyingItemsComponent final : public SceneBehaviour
{
public:
    // Ends that are not given are its own. A bucket setting goes into the shared asset, and holds for later calls too.
    void Animate(int units, Ref<FlyingDestinationComponent> destination = {}, Ref<FlyingOriginComponent> origin = {},
                 std::shared_ptr<IFlyingBucketSetting> bucketSetting = {}, Delegate<void()> onFirstReaction = {});

    static void Describe(TypeBuilder<FlyingItemsComponent>& type);

private:
    FlyingPointsSetting _animationPointsSetting;
    Ref<FlyingAnimationSetting> _animationSetting;
};

}
