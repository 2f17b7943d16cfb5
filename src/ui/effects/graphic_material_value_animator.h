#pragma once

#include "engine/ui/canvas/graphic.h"
#include "engine_support/timing/weak_tween_ptr.h"

#include <memory>
#include <string>

namespace Lib::Engine::UI
{

// Moves one number of a graphic's material, in a copy of its own.
class GraphicMaterialValueAnimator final : public SceneBehaviour
{
public:
    // The callback may be empty. A newer animation ends this one without it.
    void Animate(float initialValue, float targetValue, const Delegate<void()>& onComplete);
    void Animate(float targetValue, const Delegate<void()>& onComplete);

    float GetValue();
    void SetValue(float value);
    bool IsPlaying() const { return _animation.Tween().IsActive(); }

    static void Describe(TypeBuilder<GraphicMaterialValueAnimator>& type);

private:
    void OnDestroyed() override;
    Material& OwnMaterial();

    Ref<Graphic> _graphic; // without one, its node's
    float _animationTime = 1;
    std::string _paramName = "_Anim";
    Ease _ease = Ease::OutQuad;

    WeakTweenPtr<> _animation;
    std::unique_ptr<Material> _material;
};

}
