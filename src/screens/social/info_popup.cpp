/*
 * Fills the settings of a popup that hides by itself and has them shown, after clearing away one
 * of the same kind.
 */
#include "screens/social/info_popup.h"

#include "ui/modals/auto_hide_info_popup_view.h"

namespace App::Client::Meta::Views
{

using UI::ModalWindows::AutoHideInfoPopupView;

void ShowInfoPopup(std::string title, std::string text, const Ref<Lib::Engine::Sprite>& icon)
{
    const auto popup = std::make_shared<AutoHideInfoPopupView::Settings>();
    popup->Title = std::move(title);
    popup->Message = std::move(text);
    popup->Icon = icon;

    // one that still stands would keep it away
    UI::ModalWindows::ModalManager::Instance().HideWithoutDelay(typeid(AutoHideInfoPopupView::Settings));
    popup->Show();
}

bool IsInfoPopupUp()
{
    // One that is queued but not yet visible counts too, so who waits for false waits for both.
    return UI::ModalWindows::ModalManager::Instance().HasSettingShownOrInQueue<AutoHideInfoPopupView::Settings>();
}

}
