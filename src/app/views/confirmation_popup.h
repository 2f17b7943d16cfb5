#pragma once

#include "ui/modals/a_animated_modal_setting.h"

namespace Lib::Engine
{
class Button;
class TextLabel;
}

namespace Lib::Engine::UI::Elements
{
class BlockingPanel;
}

// Windows with a title, a text and one or two answers. All their texts may have keys in double braces.
namespace App::Client::Shared::Views
{

// Labels and buttons may be absent from its blueprint.
class ConfirmationPopupView final : public Lib::Engine::SceneBehaviour
{
public:
    static constexpr const char* DEFAULT_CONFIRM_LABEL = "{{message.popup.confirm}}";
    static constexpr const char* DEFAULT_CANCEL_LABEL = "{{message.popup.cancel}}";

    using Action = Lib::Engine::Delegate<void()>;

    // An empty confirm label is the default one; without a cancel label there is no such button. Closing cancels.
    void Init(const std::string& title, const std::string& message, Action onConfirm, Action onCancel,
              const std::string& confirmLabel, const std::string& cancelLabel, bool hideCloseButton);

    static void Describe(Lib::Engine::TypeBuilder<ConfirmationPopupView>& type);

private:
    void OnCreated() override;
    void Confirm() { Answer(_onConfirm); }
    void Cancel() { Answer(_onCancel); }
    void Answer(Action action);

    Lib::Engine::Ref<Lib::Engine::TextLabel> _title;
    Lib::Engine::Ref<Lib::Engine::TextLabel> _message;
    Lib::Engine::Ref<Lib::Engine::TextLabel> _confirmLabel;
    Lib::Engine::Ref<Lib::Engine::TextLabel> _cancelLabel;
    Lib::Engine::Ref<Lib::Engine::Button> _confirmButton;
    Lib::Engine::Ref<Lib::Engine::Button> _cancelButton;
    Lib::Engine::Ref<Lib::Engine::Button> _closeButton;

    Action _onConfirm;
    Action _onCancel;
};

class ConfirmationPopupRootView final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<ConfirmationPopupView> PopupView;
    Lib::Engine::Ref<Lib::Engine::UI::Elements::BlockingPanel> BlockingPanel; // may be absent

    static void Describe(Lib::Engine::TypeBuilder<ConfirmationPopupRootView>& type);
};

// Every button only closes it.
class MessagePopupSetting : public Lib::Engine::UI::ModalWindows::AAnimatedModalSetting<ConfirmationPopupRootView>
{
public:
    std::string Title;
    std::string Text;
    Lib::Engine::Ref<Lib::Engine::SceneNode> FocusObject; // stays in front of the veil

protected:
    std::string BlueprintName() const override { return "MessagePopup"; }
    void InitView(ConfirmationPopupRootView& root) override;
    void FinalizeView(ConfirmationPopupRootView& root) override;

private:
    void Close() { Hide(); }
};

// The back key only closes it, and runs neither action.
class ConfirmationPopupSetting : public MessagePopupSetting
{
public:
    Lib::Engine::Delegate<void()> ConfirmAction;
    Lib::Engine::Delegate<void()> CancelAction;
    std::string ConfirmLabel = ConfirmationPopupView::DEFAULT_CONFIRM_LABEL;
    std::string CancelLabel = ConfirmationPopupView::DEFAULT_CANCEL_LABEL;
    bool HideCloseButton = false;

    bool HideCancelButton() const { return CancelLabel.empty(); }
    void SetHideCancelButton(bool isHidden);

    bool HideOnGoBack() const override { return !HideCloseButton || !HideCancelButton(); }

protected:
    std::string BlueprintName() const override { return "ConfirmationPopup"; }
    void InitView(ConfirmationPopupRootView& root) override;

private:
    void Confirm() { HideAfter(ConfirmAction); }
    void Cancel() { HideAfter(CancelAction); }
    void HideAfter(Lib::Engine::Delegate<void()> action);
};

}

namespace App::Client::Shared
{

struct Messages
{
    static std::shared_ptr<Views::MessagePopupSetting> ShowMessage(std::string message, std::string title);
};

}
