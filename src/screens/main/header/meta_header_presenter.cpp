#include "screens/main/header/meta_header_presenter.h"

#include "core/bus/reactive_bridge_extensions.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/layout/line_layout_group.h"
#include "engine_support/localization/localized_component_extension.h"
#include "screens/main/header/currency_display_component.h"
#include "screens/main/header/meta_menu_button.h"
#include "ui/animated/animated_showing.h"
#include "ui/navigation/go_back_event_trigger.h"

#include <glm/gtc/quaternion.hpp>

namespace App::Client::Meta::Views::Header
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace UI::Navigation;

static bool IsOutsideSections(MetaHeaderState state)
{
    return state == MetaHeaderState::Hidden || state == MetaHeaderState::Main;
}

static MetaMenuButtonState ButtonStateFor(MetaHeaderState state, MetaHeaderState buttonType)
{
    if (state == MetaHeaderState::ItemImprovement)
        return MetaMenuButtonState::Hidden;
    if (IsOutsideSections(state))
        return MetaMenuButtonState::ExpandedMain;
    return state == buttonType ? MetaMenuButtonState::Expanded : MetaMenuButtonState::Collapsed;
}

void MetaHeaderPresenter::OnCreated()
{
    for (auto& display : _currencyDisplays)
        display->SetEnabled(false);
}

void MetaHeaderPresenter::OnStarted()
{
    _model = std::make_shared<MetaHeaderModel>();
    _backRotationAtOther = _backButton->GetTransform().LocalEuler();

    AddListenerWith(_backButton->OnClick(), {_model, &MetaHeaderModel::FireBack}, _unsubscriber);
    _unsubscriber.Add(GoBackEventTrigger::Instance().Register(UILayerEnum::Screen, *this));
    SubscribeAndFireWith(_model->State, {this, &MetaHeaderPresenter::OnState}, _unsubscriber);
    SubscribeAndFireWith(_model->SubScreenText, {this, &MetaHeaderPresenter::OnSubScreenText}, _unsubscriber);
}

void MetaHeaderPresenter::OnDestroyed()
{
    _unsubscriber.UnsubscribeAll();
    _animationSequence.Kill();
    if (_model)
        _model->Dispose();
}

void MetaHeaderPresenter::GoBack(GoBackEventData& eventData)
{
    if (IsOutsideSections(_model->State.Value()))
        return;

    eventData.StopPropogation();
    _model->FireBack();
}

void MetaHeaderPresenter::OnState(const MetaHeaderState& state)
{
    UpdateCurrencyUpdateSuppression(state);
    _animatedShowHide->TransitionIsShown(state != MetaHeaderState::Hidden, !std::exchange(_stateDefined, true));
    MoveParts(state);
    for (auto& button : _buttons)
        button->SetState(ButtonStateFor(state, button->ButtonType()), _showAnimationTime);
}

void MetaHeaderPresenter::OnSubScreenText(const std::string& text)
{
    Lib::Localization::SetLocalizedText(*_subScreenText, text);
}

void MetaHeaderPresenter::UpdateCurrencyUpdateSuppression(MetaHeaderState state)
{
    for (auto& display : _currencyDisplays)
    {
        display->SuppressFlyingItems = !IsOutsideSections(state);
        display->SetEnabled(state != MetaHeaderState::Hidden);
    }
}

void MetaHeaderPresenter::MoveParts(MetaHeaderState state)
{
    const float seconds = _showAnimationTime;
    const auto pivotX = [seconds](RectTransform& rect, float x) {
        return TweenTo(rect, &RectTransform::Pivot, &RectTransform::SetPivot, Vector2(x), seconds, {TweenAxis::X});
    };
    const auto move = [seconds](RectTransform& rect, TweenAxis axis, float to) {
        return TweenTo(rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, Vector2(to),
                       seconds, {axis});
    };

    // the short way round, whatever angles the transform reports
    const bool isInSection = !IsOutsideSections(state);
    const Ref<Transform> back = &_backButton->GetTransform();
    const auto from = back->LocalRotation();
    const auto to = FromEuler(isInSection ? _backRotationAtOther : Vector3(0, 0, _backRotationAtMain));
    const auto turn = TweenTo([] { return 0.0f; },
                              [=](float part) { back->SetLocalRotation(glm::slerp(from, to, part)); }, 1.0f, seconds);

    const bool hasTitle = state == MetaHeaderState::SubScreen || state == MetaHeaderState::ItemImprovement;
    auto& menu = RectOf(*_menuLayoutGroup);
    auto& title = RectOf(*_subScreenText);
    const float menuWidth = _menuLayoutGroup->Measure(RectAxis::Horizontal).Preferred;

    _animationSequence.Kill();
    _animationSequence.SetTween(MakeSequence()
                                    .Append(turn)
                                    .Join(TweenAlpha(*_backImage, isInSection ? 1 : 0, seconds))
                                    .Join(pivotX(menu, isInSection ? 0 : 0.5f))
                                    .Join(pivotX(*_genderRectTransform, isInSection ? 1 : 0))
                                    .Join(move(menu, TweenAxis::X, hasTitle ? -menuWidth : 0))
                                    .Join(move(title, TweenAxis::Y, hasTitle ? 0 : title.Size().y)));
}

void MetaHeaderPresenter::Describe(TypeBuilder<MetaHeaderPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_showAnimationTime),
        FIELD(_backRotationAtMain),
        FIELD(_animatedShowHide, .Required = true),
        FIELD(_genderRectTransform, .Required = true),
        FIELD(_menuLayoutGroup, .Required = true),
        FIELD(_backButton, .Required = true),
        FIELD(_backImage, .Required = true),
        FIELD(_buttons, .Required = true),
        FIELD(_currencyDisplays, .Required = true),
        FIELD(_subScreenText, .Required = true),
    });
}

}
