#pragma once

#include "ui/modals/base_modal_setting.h"

namespace Lib::Engine
{

class Button;

}

namespace Lib::Engine::UI::AnimatedElements
{

class AnimatedShowing;

}

// Windows that need no code of their own.

namespace Lib::Engine::UI::ModalWindows
{

class ModalView : public SceneBehaviour
{
public:
    void Show(std::shared_ptr<IModalSetting> setting);

    // plays its going
    Task<> DoHide();

    // asks the manager for it
    void Hide();

    static void Describe(TypeBuilder<ModalView>& type);

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    std::vector<Ref<Button>> _exitButtons;
    Ref<AnimatedElements::AnimatedShowing> _animatedShowing;
    std::shared_ptr<IModalSetting> _setting;
};

class ModalSetting : public BaseModalSetting<ModalView>
{
protected:
    void OnViewShown(ModalView& view) override { view.Show(Shared()); }
    HideTask OnViewHiding(ModalView& view) override { return view.DoHide(); }
};

// One that a file writes.
class StaticModalSetting final : public ModalSetting
{
public:
    std::string BlueprintName() const override { return _blueprintName; }

    static void Describe(TypeBuilder<StaticModalSetting>& type);

private:
    std::string _blueprintName;
};

// Lets an authored event open a window.
class ShowModalBehaviour final : public SceneBehaviour
{
public:
    void ShowModal();

    const IModalSetting* Setting() const { return _modalSetting.get(); }

    static void Describe(TypeBuilder<ShowModalBehaviour>& type);

private:
    std::shared_ptr<IModalSetting> _modalSetting;
    bool _hideAll = false;
};

}
