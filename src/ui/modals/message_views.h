#pragma once

#include "ui/modals/a_fading_view.h"
#include "ui/modals/base_modal_setting.h"

namespace Lib::Engine
{

class TextLabel;

}

// Windows that say one thing. In all of them _fadingAnimationSpeed is the seconds of a fade.

namespace Lib::Engine::UI::ModalWindows
{

// Its buttons fade it out before it is hidden; the back key takes it away at once.
class SimpleModalView final : public AFadingView
{
public:
    class ServerNotFoundSetting final : public BaseModalSetting<SimpleModalView>
    {
    public:
        std::string TextKey = "message.popup.server_not_found.text";

    private:
        std::string BlueprintName() const override { return "SimpleModalView"; }
        void OnViewShown(SimpleModalView& view) override { view.Show(Shared()); }
    };

    // Shows a message, and calls back when the player has closed it.
    static Task<> Tell(std::shared_ptr<ServerNotFoundSetting> message, Delegate<void()> closed);

    void Show(std::shared_ptr<ServerNotFoundSetting> setting);
    void Hide();

    static void Describe(TypeBuilder<SimpleModalView>& type);

private:
    void OnFadedIn() { Listen(_exitButtons, {this, &SimpleModalView::Hide}); }

    Ref<TextLabel> _text;
    std::vector<Ref<Button>> _exitButtons;
    float _fadingAnimationSpeed = 2;
    std::shared_ptr<ServerNotFoundSetting> _setting;
};

// It fades out while the next window comes.
class InformPopupModalView final : public AFadingView
{
public:
    class InformPopupModalSetting : public BaseModalSetting<InformPopupModalView>
    {
    public:
        virtual std::string TextKey() const = 0;
        bool IsMustBeShownOverTime() const override { return true; }

    protected:
        std::string BlueprintName() const override { return "InformPopupModalView"; }
        void OnViewShown(InformPopupModalView& view) override { view.Show(Shared()); }
        HideTask OnViewHiding(InformPopupModalView& view) override { return view.Hide(); }
    };

    // with a spinner and no button
    class WaitingPopupModalSetting : public InformPopupModalSetting
    {
    protected:
        std::string BlueprintName() const override { return "WaitingPopupModalView"; }
    };

    struct ConnectingSetting final : WaitingPopupModalSetting
    {
        std::string TextKey() const override { return "message.popup.connecting.text"; }
    };

    struct ReconnectingSetting final : WaitingPopupModalSetting
    {
        std::string TextKey() const override { return "message.popup.reconnecting.text"; }
    };

    struct NetworkReachabilitySetting final : InformPopupModalSetting
    {
        std::string TextKey() const override { return "message.popup.no_network.text"; }
    };

    void Show(std::shared_ptr<InformPopupModalSetting> setting);
    Task<> Hide() { return FadeOut(_fadingAnimationSpeed); }
    void ThrowClose() { Deref(_setting).HideWithoutDelay(); }

    static void Describe(TypeBuilder<InformPopupModalView>& type);

private:
    void OnFadedIn() { Listen(_exitButtons, {this, &InformPopupModalView::ThrowClose}); }

    Ref<TextLabel> _text;
    std::vector<Ref<Button>> _exitButtons;
    float _fadingAnimationSpeed = 2;
    std::shared_ptr<InformPopupModalSetting> _setting;
};

// What the game stores and sends. It is left only by accepting.
class LegalPopupModalView final : public AFadingView
{
public:
    class LegalPopupModalSetting final : public BaseModalSetting<LegalPopupModalView>
    {
    public:
        bool HideOnGoBack() const override { return false; }

    private:
        std::string BlueprintName() const override { return "LegalPopupModalView"; }
        void OnViewShown(LegalPopupModalView& view) override { view.Show(Shared()); }
        HideTask OnViewHiding(LegalPopupModalView& view) override { return view.Hide(); }
    };

    void Show(std::shared_ptr<LegalPopupModalSetting> setting);
    Task<> Hide() { return FadeOut(_fadingAnimationSpeed); }
    void ThrowClose() { Deref(_setting).HideWithoutDelay(); }
    void GoToUrl();

    static void Describe(TypeBuilder<LegalPopupModalView>& type);

private:
    Ref<SceneNode> _policyButton; // hidden in a build without that page
    float _fadingAnimationSpeed = 2;
    std::shared_ptr<LegalPopupModalSetting> _setting;
};

// Counts down as the events of its blueprint's clip tell it.
class CounterPopupModalView final : public SceneBehaviour
{
public:
    static constexpr const char* COUNT_TEXT_FORMAT_KEY = "{{deployment.counter_popup.text}}";

    class CounterPopupModal final : public BaseModalSetting<CounterPopupModalView>
    {
    public:
        bool IsMustBeShownOverTime() const override { return true; }
        bool HideOnGoBack() const override { return false; }

    private:
        std::string BlueprintName() const override { return "CounterPopupModalView"; }
        void OnViewShown(CounterPopupModalView& view) override { view.Show(Shared()); }
    };

    void Show(std::shared_ptr<CounterPopupModal> setting) { _setting = std::move(setting); }
    void CountEvent(int time);
    void EndEvent();

    static void Describe(TypeBuilder<CounterPopupModalView>& type);

private:
    Ref<TextLabel> _text;
    std::shared_ptr<CounterPopupModal> _setting;
};

}
