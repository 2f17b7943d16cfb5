#pragma once

#include "client/battle/hud/hud_names.h"

#include <optional>

namespace App::Client::Battle::Views
{

// How far a held ability is charged.
class InteractiveCastingProgressView final : public SceneBehaviour
{
public:
    // The share of the casting's time that is left; it goes below 0 while the button stays down.
    void SetProgress(float progress);
    void SetVisible(bool visible);

    static void Describe(TypeBuilder<InteractiveCastingProgressView>& type);

private:
    Ref<Image> _progress;
    Ref<Image> _fullyCharged;
};

// A casting's bar and icon. Hidden until its driver shows it.
class CastingTimerView final : public SceneBehaviour
{
public:
    bool InteractiveCasting = false;

    // the share of the casting's time that is left
    void SetProgress(float progress);
    // none for the default one
    void SetIcon(Ref<Sprite> sprite);
    void SetVisible(bool visible);

    static void Describe(TypeBuilder<CastingTimerView>& type);

private:
    void OnCreated() override { SetVisible(_isVisible); }

    Ref<Image> ProgressBar;
    Ref<Image> _castingSkillIcon;
    Ref<Sprite> _defaultCastingIcon;
    Ref<SceneNode> _overlayIconObject;
    Ref<InteractiveCastingProgressView> _interactiveCastingProgress;

    bool _isVisible = false;
};

// The HUD's one large timer, for held abilities.
class InteractiveCastingTimerView final : public SceneBehaviour
{
public:
    Views::CastingTimerView& CastingTimerView() const { return *_castingTimerView; }

    static void Describe(TypeBuilder<InteractiveCastingTimerView>& type);

private:
    Ref<Views::CastingTimerView> _castingTimerView;
};

// The seconds until the astral world lets go of the fighter by itself.
class AstralWorldAutoExitTimer final : public SceneBehaviour
{
public:
    void SetTimer(float seconds);

    static void Describe(TypeBuilder<AstralWorldAutoExitTimer>& type);

private:
    void OnUpdate() override;

    Ref<TextLabel> _textMesh;
    Ref<RectTransform> _timerIcon;
    float _rotationSpeed = 40; // degrees a second
};

}
