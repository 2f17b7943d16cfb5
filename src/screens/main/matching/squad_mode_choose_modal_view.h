#pragma once

#include "engine_support/pooling/poolable_object.h"
#include "screens/names.h"
#include "ui/modals/a_animated_modal_setting.h"

namespace Lib::Engine::UI::View
{
class BoolToGraphicColorView;
class BoolToUIGradientColorsView;
}

namespace App::Client::Meta::Views
{

// Asks for the size of the squad. Only accepting changes it.
class SquadModeChooseModalView final : public SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    class Setting final : public UI::ModalWindows::AAnimatedModalSetting<SquadModeChooseModalView>
    {
    public:
        using AAnimatedModalSetting::Show;
        void Show(int initialCapacity);

        static void Describe(TypeBuilder<Setting>& type);

    private:
        const SquadModeChooseModalView* GetBlueprint() const override { return _blueprint.Get(); }
        void InitView(SquadModeChooseModalView& view) override { view.Init(Shared(), _initialCapacity); }

        Ref<SquadModeChooseModalView> _blueprint;
        int _initialCapacity = 0;
    };

    // All are told whether their button is the chosen one.
    struct ButtonSetting
    {
        Ref<UI::View::BoolToUIGradientColorsView> GradientColorsView;
        Ref<UI::View::BoolToGraphicColorView> TextBackgroundColorsView;
        Ref<UI::View::BoolToGraphicColorView> BorderColorsView;

        static void Describe(TypeBuilder<ButtonSetting>& type);
    };

    void Init(std::shared_ptr<Setting> setting, int initialCapacity);
    void ChangeCapacity(int newCapacity);
    void Accept();
    void CloseModal();

    void TearDown() override { _modalSetting = nullptr; }

    static void Describe(TypeBuilder<SquadModeChooseModalView>& type);

private:
    std::vector<ButtonSetting> _buttonSettings; // for squads of 1, 2, ...

    int _capacity = 0;
    std::shared_ptr<Setting> _modalSetting;
};

}
