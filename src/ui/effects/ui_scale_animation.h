#pragma once

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_behaviour.h"
#include "engine_support/timing/weak_tween_ptr.h"

#include <optional>
#include <vector>

namespace Lib::Engine::UI
{

// A pulse: the target's scale runs through the states, rests for a second, and begins again.
class UIScaleAnimation final : public SceneBehaviour
{
public:
    struct State
    {
        float Scale = 1; // of the target's own
        float Duration = 0;

        static void Describe(TypeBuilder<State>& type);
    };

    void Play(bool restartIfAlreadyPlaying);

    // The target gets its own scale back.
    void Stop();

    static void Describe(TypeBuilder<UIScaleAnimation>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }

    Ref<RectTransform> _target;
    bool _playOnEnable = false;
    std::vector<State> _states;

    WeakSequencePtr _animation;
    std::optional<Vector3> _baseScale;
};

}
