#include "screens/main/header/meta_menu_button.h"

#include "app/views/ab_flag_switchers.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "engine_support/localization/localized_component_extension.h"

namespace App::Client::Meta::Views::Header
{

using namespace Lib::Engine;

Tween TweenAlpha(Graphic& graphic, float alpha, float seconds)
{
    return TweenTo(graphic, &Graphic::GetColor, &Graphic::SetColor, Color{0, 0, 0, alpha}, seconds, {TweenAxis::W});
}

void MetaMenuButton::SetState(MetaMenuButtonState state, float animationTime)
{
    if (state == MetaMenuButtonState::Hidden)
        return Node().SetActive(false);

    auto* setting = _stateSettings.Find(state);
    if (!setting)
        return;

    Activate();
    _animationSequence.Kill();
    if (state == MetaMenuButtonState::Collapsed)
        Collapse(*setting, animationTime);
    else
        Expand(*setting, animationTime);
}

void MetaMenuButton::Activate()
{
    if (auto switcher = Node().FindComponent<Shared::ABTesting::IABFlagActivated>())
        switcher->ActivateByFlag();
    else
        Node().SetActive(true);
}

void MetaMenuButton::Collapse(const MetaHeaderButtonSetting& setting, float seconds)
{
    _animationSequence.SetTween(
        MakeSequence()
            .Append(TweenTo(*_bgImage, &Graphic::GetColor, &Graphic::SetColor, setting.BodyColor, seconds))
            .Join(TweenAlpha(*_text, 0, seconds / 2))
            .Join(TweenWidth(setting.Size, seconds))
            .SetTarget(this)
            .OnComplete([self = Ref<MetaMenuButton>(this), setting] { self->ShowHiddenTitle(setting); }));
}

void MetaMenuButton::Expand(const MetaHeaderButtonSetting& setting, float seconds)
{
    ShowHiddenTitle(setting);
    _animationSequence.SetTween(
        MakeSequence()
            .Append(TweenTo(*_bgImage, &Graphic::GetColor, &Graphic::SetColor, setting.BodyColor, seconds))
            .Join(TweenWidth(setting.Size, seconds / 2))
            .Insert(0.1, TweenAlpha(*_text, 1, seconds))
            .SetTarget(this));
}

void MetaMenuButton::ShowHiddenTitle(const MetaHeaderButtonSetting& setting)
{
    if (!setting.Title.empty())
        Lib::Localization::SetLocalizedKey(*_text, setting.Title);
    _text->SetColor({setting.FontColor.R, setting.FontColor.G, setting.FontColor.B, 0});
    _text->SetFontStyles(setting.FontStyles);
}

Tween MetaMenuButton::TweenWidth(float width, float seconds) const
{
    return TweenTo(RectOf(*this), &RectTransform::SizeDelta, &RectTransform::SetSizeDelta, Vector2(width, 0), seconds,
                   {TweenAxis::X});
}

void Describe(EnumBuilder<MetaMenuButtonState>& values)
{
    values.Define({VALUE(Collapsed), VALUE(Expanded), VALUE(ExpandedMain), VALUE(Hidden)});
}

void MetaHeaderButtonSetting::Describe(TypeBuilder<MetaHeaderButtonSetting>& type)
{
    type.Define({FIELD(Title), FIELD(BodyColor), FIELD(FontColor), FIELD(FontStyles), FIELD(Size)});
}

void MetaMenuButton::Describe(TypeBuilder<MetaMenuButton>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_buttonType),
        FIELD(_showAnimationTime),
        FIELD(_stateSettings),
        FIELD(_text, .Required = true),
        FIELD(_bgImage, .Required = true),
    });
}

}
