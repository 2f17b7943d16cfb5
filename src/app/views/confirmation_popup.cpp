/*
 * Fills popups with texts and leads their buttons to two stored actions. The settings pass their
 * own methods to ConfirmationPopupView::Init, and the clicks, wired once at creation, run
 * whichever actions were stored last. A view can thus be filled again without a second
 * subscription. A message popup just closes on an answer, while a confirmation popup runs the
 * action of its caller and then hides.
 */
#include "app/views/confirmation_popup.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine_support/localization/localized_component_extension.h"
#include "ui/elements/blocking_panel.h"

namespace App::Client::Shared::Views
{

using namespace Lib::Engine;
using Lib::Localization::SetLocalizedText;

void ConfirmationPopupView::OnCreated()
{
    if (_confirmButton)
        _confirmButton->OnClick().Add({this, &ConfirmationPopupView::Confirm});
    // Both buttons end in Cancel, so the action can't tell which of them was pressed.
    for (auto button : {_cancelButton, _closeButton})
        if (button)
            button->OnClick().Add({this, &ConfirmationPopupView::Cancel});
}

void ConfirmationPopupView::Init(const std::string& title, const std::string& message, Action onConfirm,
                                 Action onCancel, const std::string& confirmLabel, const std::string& cancelLabel,
                                 bool hideCloseButton)
{
    SetLocalizedText(*_title, title);
    SetLocalizedText(*_message, message);
    // An empty confirm label is replaced, but an empty cancel label stays empty and hides its
    // button below. With both empty, the popup has the default confirm text and no cancel button.
    if (_confirmLabel)
        SetLocalizedText(*_confirmLabel, confirmLabel.empty() ? DEFAULT_CONFIRM_LABEL : confirmLabel);
    if (_cancelLabel)
        SetLocalizedText(*_cancelLabel, cancelLabel);

    _onConfirm = std::move(onConfirm);
    _onCancel = std::move(onCancel);

    if (_cancelButton)
        _cancelButton->Node().SetActive(!cancelLabel.empty());
    if (_closeButton)
        _closeButton->Node().SetActive(!hideCloseButton);
}

// by value: the action may give this view to the next window
void ConfirmationPopupView::Answer(Action action)
{
    // An empty action is allowed; the button then does nothing.
    if (action)
        action();
}

void ConfirmationPopupView::Describe(TypeBuilder<ConfirmationPopupView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_title, .Required = true),
        FIELD(_message, .Required = true),
        FIELD(_confirmLabel),
        FIELD(_cancelLabel),
        FIELD(_confirmButton),
        FIELD(_cancelButton),
        FIELD(_closeButton),
    });
}

void ConfirmationPopupRootView::Describe(TypeBuilder<ConfirmationPopupRootView>& type)
{
    type.Define<SceneBehaviour>({FIELD(PopupView, .Required = true), FIELD(BlockingPanel)});
}

void MessagePopupSetting::InitView(ConfirmationPopupRootView& root)
{
    const Delegate<void()> close(this, &MessagePopupSetting::Close);
    // The default cancel label, not an empty one, keeps the cancel button on show where the
    // blueprint has it.
    root.PopupView->Init(Title, Text, close, close, ConfirmationPopupView::DEFAULT_CONFIRM_LABEL,
                         ConfirmationPopupView::DEFAULT_CANCEL_LABEL, false);
    if (root.BlockingPanel)
        root.BlockingPanel->ShowOnly(FocusObject, false);
}

// The counterpart of ShowOnly in InitView; without it the panel would stay up after the popup has
// gone.
void MessagePopupSetting::FinalizeView(ConfirmationPopupRootView& root)
{
    if (root.BlockingPanel)
        root.BlockingPanel->Hide();
}

// The label is the only state: empty means no cancel button. Hiding thus loses a custom label:
// "Later", hidden and shown again, comes back as the default. Showing leaves a label that is
// already there as it is.
void ConfirmationPopupSetting::SetHideCancelButton(bool isHidden)
{
    if (isHidden)
        CancelLabel.clear();
    else if (CancelLabel.empty())
        CancelLabel = ConfirmationPopupView::DEFAULT_CANCEL_LABEL;
}

// Replaces the base method without calling it, so the blocking panel and FocusObject play no part
// in opening this popup.
void ConfirmationPopupSetting::InitView(ConfirmationPopupRootView& root)
{
    root.PopupView->Init(Title, Text, {this, &ConfirmationPopupSetting::Confirm},
                         {this, &ConfirmationPopupSetting::Cancel}, ConfirmLabel, CancelLabel, HideCloseButton);
}

void ConfirmationPopupSetting::HideAfter(Delegate<void()> action)
{
    // the action may hide all windows, and with that end this setting
    const auto kept = Shared();
    if (action)
        action();
    // Comes after the action, so whatever the action opens is asked for while this window is still
    // up. Without an action this is all that happens.
    Hide();
}

}

namespace App::Client::Shared
{

// Takes the message first and the title second, the reverse of the order in Init. Both are set
// before Show, since InitView reads them from the setting.
std::shared_ptr<Views::MessagePopupSetting> Messages::ShowMessage(std::string message, std::string title)
{
    auto setting = std::make_shared<Views::MessagePopupSetting>();
    setting->Title = std::move(title);
    setting->Text = std::move(message);
    setting->Show();
    return setting;
}

}
