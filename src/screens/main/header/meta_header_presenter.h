#pragma once

#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/main/header/meta_header_model.h"
#include "ui/navigation/i_go_back_event_target.h"

namespace Lib::Engine
{
class HorizontalLayoutGroup;
}

namespace App::Client::Meta::Views
{
class CurrencyDisplayComponent;
}

namespace App::Client::Meta::Views::Header
{

class MetaMenuButton;

// The bar above the sections: back button, tabs or a sub-screen's title, and counters. It stands above the node that it
// hides. While it is seen, the back key does what its back button does.
class MetaHeaderPresenter final : public SceneBehaviour, public UI::Navigation::IGoBackEventTarget
{
public:
    // from its start on
    MetaHeaderModel& Model() const { return Lib::Engine::Deref(_model); }

    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<MetaHeaderPresenter>& type);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

    void OnState(const MetaHeaderState& state);
    void OnSubScreenText(const std::string& text);
    void UpdateCurrencyUpdateSuppression(MetaHeaderState state);
    void MoveParts(MetaHeaderState state);

    float _showAnimationTime = 0.2f;
    float _backRotationAtMain = -90;
    Ref<AnimatedShowing> _animatedShowHide;
    Ref<RectTransform> _genderRectTransform; // slides in from the right edge
    Ref<Lib::Engine::HorizontalLayoutGroup> _menuLayoutGroup;
    Ref<Button> _backButton;
    Ref<Image> _backImage;
    std::vector<Ref<MetaMenuButton>> _buttons;
    std::vector<Ref<CurrencyDisplayComponent>> _currencyDisplays;
    Ref<TextLabel> _subScreenText;

    std::shared_ptr<MetaHeaderModel> _model;
    Lib::Engine::Vector3 _backRotationAtOther{0};
    Lib::Engine::WeakSequencePtr _animationSequence;
    Unsubscriber _unsubscriber;
    bool _stateDefined = false;
};

}
