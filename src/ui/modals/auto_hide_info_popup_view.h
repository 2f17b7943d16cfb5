#pragma once

#include "ui/modals/a_fading_view.h"
#include "ui/modals/base_modal_setting.h"

namespace Lib::Engine
{

class Image;
class Sprite;
class TextLabel;

}

namespace Lib::Engine::UI::ModalWindows
{

// A strip with a short message, which goes by itself.
class AutoHideInfoPopupView final : public AFadingView
{
public:
    // The texts are shown as they are. What is left out is as in the blueprint.
    class Settings final : public BaseModalSetting<AutoHideInfoPopupView>
    {
    public:
        std::string Title;
        std::string Message;
        Ref<Sprite> Icon;
        std::optional<Vector2> AnchoredPosition;
        std::optional<float> Height;

        bool IsNotice() const override { return true; }

    private:
        std::string BlueprintName() const override { return "AutoHideInfoPopupView"; }
        void OnViewShown(AutoHideInfoPopupView& view) override { view.Show(Shared()); }
        HideTask OnViewHiding(AutoHideInfoPopupView& view) override { return view.Hide(); }
    };

    void Show(std::shared_ptr<Settings> setting);
    Task<> Hide();

    static void Describe(TypeBuilder<AutoHideInfoPopupView>& type);

private:
    struct AuthoredLook
    {
        Ref<Sprite> Icon;
        Vector2 AnchoredPosition;
        float Height;
    };

    void InitPopupData(const Settings& setting);
    void OnFadedIn();
    Fiber HideAfterDelay(float delay);
    void OnButtonClose() { _setting->HideWithoutDelay(); }

    Ref<RectTransform> _rectTransform;
    Ref<Button> _closeButton;
    Ref<TextLabel> _title;
    Ref<TextLabel> _message;
    Ref<Image> _icon;

    // all in seconds
    float _hideAfterSeconds = 2;
    float _fadeInAnimationSpeed = 0.2f;
    float _fadeOutAnimationSpeed = 0.5f;

    std::shared_ptr<Settings> _setting;
    FiberHandle _delayFiber;
    std::optional<AuthoredLook> _authored;
};

}
