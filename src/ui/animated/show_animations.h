#pragma once

#include "engine/base/vectors.h"
#include "ui/animated/animated_showing.h"

namespace Lib::Engine
{

class CanvasGroup;
class RectTransform;

}

// What an AnimatedShowing can play.

namespace Lib::Engine::UI::AnimatedElements
{

class ImmediateToggleAnimation final : public AnimatedShowing::IAnimation
{
public:
    bool DeactivateOnHide() const override { return true; }
    void Initialize(SceneNode&) override {}
    Tween AnimateShow() override { return {}; }
    Tween AnimateHide() override { return {}; }

    static void Describe(TypeBuilder<ImmediateToggleAnimation>& type);
};

// The node's canvas group, if it has one, takes no input from the start of a hiding to the end of a showing.
class ATweenAnimation : public AnimatedShowing::IAnimation
{
public:
    void Initialize(SceneNode& node) final;
    Tween AnimateShow() final;
    Tween AnimateHide() final;

    static void Describe(TypeBuilder<ATweenAnimation>& type);

protected:
    virtual void InitializeImpl(SceneNode&) {}
    virtual Tween CreateShowTween(float duration) = 0;
    virtual Tween CreateHideTween(float duration) = 0;

    Ref<CanvasGroup> _canvasGroup;

private:
    Ease _showEase = Ease::OutExpo;
    float _showDuration = 0.2f;
    Ease _hideEase = Ease::OutExpo;
    float _hideDuration = 0.2f;
};

class FadingAnimation : public ATweenAnimation
{
public:
    bool DeactivateOnHide() const override { return true; }
    std::string_view Lacks(const SceneNode& node) const override;

    static void Describe(TypeBuilder<FadingAnimation>& type);

protected:
    Tween CreateShowTween(float duration) override;
    Tween CreateHideTween(float duration) override;
};

// Fades the whole and grows the frame, which overshoots a little when it comes.
class WindowAnimation final : public FadingAnimation
{
public:
    // the frame's scale at an alpha of its window
    static float FrameScale(float alpha, bool isComing);

    std::string_view Lacks(const SceneNode& node) const override;

    static void Describe(TypeBuilder<WindowAnimation>& type);

private:
    Tween CreateShowTween(float duration) override;
    Tween CreateHideTween(float duration) override;
    Tween WithFrame(Tween fade, bool isComing) const;

    Ref<RectTransform> _frame;
};

// The shown place is learnt with the first tween: a showing takes the element to stand at its hidden one.
class AMovingShowAnimation : public ATweenAnimation
{
public:
    bool DeactivateOnHide() const override { return _deactivate; }
    std::string_view Lacks(const SceneNode& node) const override;

    static void Describe(TypeBuilder<AMovingShowAnimation>& type);

protected:
    void InitializeImpl(SceneNode& node) override;

    Ref<RectTransform> _rectTransform;

private:
    bool _deactivate = true;
};

class MovingShowAnimation final : public AMovingShowAnimation
{
public:
    static void Describe(TypeBuilder<MovingShowAnimation>& type);

private:
    void InitializeImpl(SceneNode& node) override;
    Tween CreateShowTween(float duration) override;
    Tween CreateHideTween(float duration) override;
    Tween MoveTo(const Vector3& position, float duration) const;

    Vector3 _hideTranslation{0};
    std::optional<Vector3> _shownLocalPosition;
};

class AnchoredMovingShowAnimation final : public AMovingShowAnimation
{
public:
    static void Describe(TypeBuilder<AnchoredMovingShowAnimation>& type);

private:
    void InitializeImpl(SceneNode& node) override;
    Tween CreateShowTween(float duration) override;
    Tween CreateHideTween(float duration) override;
    Tween MoveTo(const Vector2& position, float duration) const;

    Vector2 _hideTranslation{0};
    std::optional<Vector2> _shownAnchoredPosition;
};

}
