#include "ui/modals/auto_hide_info_popup_view.h"

#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/scene/scene_behaviour_extensions.h"

namespace Lib::Engine::UI::ModalWindows
{

void AutoHideInfoPopupView::Show(std::shared_ptr<Settings> setting)
{
    _setting = std::move(setting);
    InitPopupData(*_setting);
    FadeIn(_fadeInAnimationSpeed, {this, &AutoHideInfoPopupView::OnFadedIn});
}

void AutoHideInfoPopupView::InitPopupData(const Settings& setting)
{
    if (!_authored)
        _authored = {_icon->GetSprite(), _rectTransform->AnchoredPosition(), _rectTransform->Size().y};

    _title->SetCaption(setting.Title);
    _title->Node().SetActive(!setting.Title.empty());
    _message->SetCaption(setting.Message);
    _icon->SetSprite(setting.Icon ? setting.Icon : _authored->Icon);
    _rectTransform->SetAnchoredPosition(setting.AnchoredPosition.value_or(_authored->AnchoredPosition));
    _rectTransform->SetSize(RectAxis::Vertical, setting.Height.value_or(_authored->Height));
}

void AutoHideInfoPopupView::OnFadedIn()
{
    RestartFiber(*this, _delayFiber, HideAfterDelay(_hideAfterSeconds));
    Listen({&_closeButton, 1}, {this, &AutoHideInfoPopupView::OnButtonClose});
}

Fiber AutoHideInfoPopupView::HideAfterDelay(float delay)
{
    co_await Seconds(delay);
    _setting->Hide();
}

Task<> AutoHideInfoPopupView::Hide()
{
    AbortFiber(_delayFiber);
    return FadeOut(_fadeOutAnimationSpeed);
}

void AutoHideInfoPopupView::Describe(TypeBuilder<AutoHideInfoPopupView>& type)
{
    type.Define<AFadingView>({
        FIELD(_rectTransform, .Required = true),
        FIELD(_closeButton, .Required = true),
        FIELD(_title, .Required = true),
        FIELD(_message, .Required = true),
        FIELD(_icon, .Required = true),
        FIELD(_hideAfterSeconds),
        FIELD(_fadeInAnimationSpeed),
        FIELD(_fadeOutAnimationSpeed),
    });
}

}
