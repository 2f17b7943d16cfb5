#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text_label.h"

#include <vector>

// Controls whose state shows on several graphics.

namespace Lib::Engine::UI::Elements
{

class MultiImageSelecatble : public Selectable
{
public:
    static void Describe(TypeBuilder<MultiImageSelecatble>& type);

protected:
    void DoStateTransition(SelectionState state, bool instant) override;

private:
    std::vector<Ref<Graphic>> _additionalTargetGraphics;
};

class MultiImageButton : public Button
{
public:
    static void Describe(TypeBuilder<MultiImageButton>& type);

protected:
    void DoStateTransition(SelectionState state, bool instant) override;

private:
    std::vector<Ref<Graphic>> _additionalTargetGraphics;
};

// Shows the value of its node's toggle, for as long as it is on.
class AToggleFollower : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<AToggleFollower>& type);

private:
    virtual void Show(bool value, float fadeSeconds) = 0;

    void OnEnabled() override;
    void OnDisabled() override { _listener.Dispose(); }
    void OnValueChanged(bool value);

    Subscription _listener;
};

// A switch with two sides, each with its graphics and its text.
class MultiImageToggle final : public AToggleFollower
{
public:
    static void Describe(TypeBuilder<MultiImageToggle>& type);

private:
    void Show(bool value, float fadeSeconds) override;

    std::vector<Ref<Graphic>> _onGraphics;
    Ref<TextLabel> _onText;
    std::vector<Ref<Graphic>> _offGraphics;
    Ref<TextLabel> _offText;
    Color _colorSelected = Color::White();
    Color _colorUnselected = Color::White();
};

class ToggleOffGraphic final : public AToggleFollower
{
public:
    static void Describe(TypeBuilder<ToggleOffGraphic>& type);

private:
    void Show(bool value, float fadeSeconds) override;

    Ref<Graphic> _graphicOff;
};

}
