#pragma once

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_behaviour.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "ui/flying/flying_settings.h"

#include <optional>

namespace Lib::Engine::UI::FlyingItems
{

// Items start at its node's pivot.
class FlyingOriginComponent final : public SceneBehaviour
{
public:
    void Init(Ref<IFlyPointAnimation> reaction) { _animationSetting = reaction; }
    void React();

    static void Describe(TypeBuilder<FlyingOriginComponent>& type);

private:
    Ref<IFlyPointAnimation> _animationSetting;
    WeakTweenPtr<> _animating;
};

// Items fly to its node's pivot, and have arrived when they enter its rectangle.
class FlyingDestinationComponent final : public SceneBehaviour
{
public:
    // Once for an animation, after its callback. Animations that overlap share it.
    EventList<> FirstReactionEvent;

    void Init(Ref<IFlyPointAnimation> reaction, Delegate<void()> onFirstReaction);
    void React();
    void ResetFirstReaction() { _isFirstReaction = false; }

    static void Describe(TypeBuilder<FlyingDestinationComponent>& type);

private:
    void OnStarted() override { DefaultScale(); }
    RectTransform& Pulsing() const { return _reactRectTransform ? *_reactRectTransform : RectOf(*this); }
    Vector3 DefaultScale();

    Ref<RectTransform> _reactRectTransform; // what pulses; without one, its own

    Ref<IFlyPointAnimation> _animationSetting;
    WeakTweenPtr<> _animating;
    bool _isFirstReaction = false;
    Delegate<void()> _onFirstReaction;
    std::optional<Vector3> _defaultScale;
};

}
