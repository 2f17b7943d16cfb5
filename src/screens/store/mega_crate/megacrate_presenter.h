#pragma once

#include "meta/states/ads_megacrate_state.h"
#include "screens/names.h"
#include "ui/views/initializable_ref.h"

namespace App::Client::Meta::Views::Megacrate
{

// The way to the mega crate on the main screen. Without rewarded ads there is none.
class MegacratePresenter final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<MegacratePresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void Show(const States::AdsMegacrateState& state);

    Ref<SceneNode> _panel;
    UI::ActionInitializableRef _button;
    UI::StringInitializableRef _progressText;
    UI::FloatInitializableRef _fill;

    // whether the crate can be had
    UI::BoolInitializableRef _borderColorSwitcher;
    UI::BoolInitializableRef _gradientColorSwitcher;
    UI::BoolInitializableRef _notificationActivitySwitcher;
    UI::BoolInitializableRef _scaleAnimationSwitcher;

    Unsubscriber _unsubscriber;
};

}
