#include "ui/modals/modal_view.h"

#include "engine/ui/controls/button.h"
#include "ui/animated/animated_showing.h"

namespace Lib::Engine::UI::ModalWindows
{

void ModalView::Show(std::shared_ptr<IModalSetting> setting)
{
    _setting = std::move(setting);
    _animatedShowing->AnimateEntrance();
}

Task<> ModalView::DoHide()
{
    // what is on screen from now on is another window, even if it is of the same class
    _setting = nullptr;
    co_await _animatedShowing->AnimateIsShown(false).Task();
}

void ModalView::Hide()
{
    if (auto setting = std::exchange(_setting, nullptr))
        setting->HideWithoutDelay();
}

void ModalView::OnCreated()
{
    for (auto& button : _exitButtons)
        button->OnClick().Add({this, &ModalView::Hide});
}

void ModalView::OnDestroyed()
{
    for (auto& button : _exitButtons)
        if (button)
            button->OnClick().Remove({this, &ModalView::Hide});
}

void ModalView::Describe(TypeBuilder<ModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_exitButtons, .Required = true), FIELD(_animatedShowing, .Required = true)});
    type.Operations({OPERATION(Hide)});
}

void StaticModalSetting::Describe(TypeBuilder<StaticModalSetting>& type)
{
    type.Define<IModalSetting>({FIELD(_blueprintName)});
}

void ShowModalBehaviour::ShowModal()
{
    if (_hideAll)
        ModalManager::Instance().HideAll();
    Deref(_modalSetting).Show();
}

void ShowModalBehaviour::Describe(TypeBuilder<ShowModalBehaviour>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_modalSetting), FIELD(_hideAll, .Tooltip = "Hide all previous modals prior to showing this one.")});
    type.Operations({OPERATION(ShowModal)});
}

}
