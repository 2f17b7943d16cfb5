#include "ui/elements/multi_image_controls.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine::UI::Elements
{

using Graphics = std::vector<Ref<Graphic>>;

static void Tint(const Graphics& graphics, const Selectable& control, SelectionState state, bool instant)
{
    if (control.Transition() != SelectableTransition::ColorTint)
        return;
    for (auto& graphic : graphics)
        if (graphic)
            graphic->CrossFadeColor(control.Colors().Of(state), instant ? 0 : control.Colors().FadeDuration);
}

static void Fade(Ref<Graphic> graphic, bool isShown, float seconds)
{
    if (graphic)
        graphic->CrossFadeAlpha(isShown ? 1 : 0, seconds);
}

void MultiImageSelecatble::DoStateTransition(SelectionState state, bool instant)
{
    if (!Node().IsActiveInHierarchy())
        return;
    Selectable::DoStateTransition(state, instant);
    Tint(_additionalTargetGraphics, *this, state, instant);
}

void MultiImageButton::DoStateTransition(SelectionState state, bool instant)
{
    if (!Node().IsActiveInHierarchy())
        return;
    Button::DoStateTransition(state, instant);
    Tint(_additionalTargetGraphics, *this, state, instant);
}

void AToggleFollower::OnEnabled()
{
    auto& toggle = *Node().FindComponent<Toggle>();
    Show(toggle.Value(), 0);
    _listener = toggle.OnValueChanged().Add({this, &AToggleFollower::OnValueChanged});
}

void AToggleFollower::OnValueChanged(bool value) { Show(value, Node().FindComponent<Toggle>()->Fades() ? 0.1f : 0); }

void MultiImageToggle::Show(bool value, float fadeSeconds)
{
    if (_onText)
        _onText->SetColor(value ? _colorSelected : _colorUnselected);
    if (_offText)
        _offText->SetColor(value ? _colorUnselected : _colorSelected);
    for (auto& graphic : _onGraphics)
        Fade(graphic, value, fadeSeconds);
    for (auto& graphic : _offGraphics)
        Fade(graphic, !value, fadeSeconds);
}

void ToggleOffGraphic::Show(bool value, float fadeSeconds) { Fade(_graphicOff, !value, fadeSeconds); }

void MultiImageSelecatble::Describe(TypeBuilder<MultiImageSelecatble>& type)
{
    type.Define<Selectable>({FIELD(_additionalTargetGraphics)});
}

void MultiImageButton::Describe(TypeBuilder<MultiImageButton>& type)
{
    type.Define<Button>({FIELD(_additionalTargetGraphics)});
}

void AToggleFollower::Describe(TypeBuilder<AToggleFollower>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Toggle>();
}

void MultiImageToggle::Describe(TypeBuilder<MultiImageToggle>& type)
{
    type.Define<AToggleFollower>({
        FIELD(_onGraphics),
        FIELD(_onText),
        FIELD(_offGraphics),
        FIELD(_offText),
        FIELD(_colorSelected),
        FIELD(_colorUnselected),
    });
}

void ToggleOffGraphic::Describe(TypeBuilder<ToggleOffGraphic>& type)
{
    type.Define<AToggleFollower>({FIELD(_graphicOff)});
}

}
