#pragma once

#include "screens/inventory/list/i_appearance_panel_model.h"
#include "screens/names.h"

namespace App::Client::Meta::Views
{

// The two buttons that lead from painting to remodeling and back. That of the other mode steps aside.
class AppearanceModeSwitchPresenter final : public SceneBehaviour
{
public:
    // The property must outlive this behaviour's being on.
    void Init(const Lib::Basis::IReadOnlyReactiveProperty<AppearanceMode>& appearanceMode);

    static void Describe(TypeBuilder<AppearanceModeSwitchPresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void HandleAppearanceMode(const AppearanceMode& mode) { Show(mode, false); }
    void Show(AppearanceMode mode, bool isAtOnce);
    void Move(RectTransform& button, bool isCurrent, bool isAtOnce) const;

    Ref<AnimatedShowing> _animatedContainer;
    Ref<RectTransform> _repaintingRect;
    Ref<RectTransform> _remodelingRect;
    float _inactiveButtonShift = 50;
    float _buttonMoveDuration = 0.5f;

    const Lib::Basis::IReadOnlyReactiveProperty<AppearanceMode>* _appearanceMode = nullptr;
    Unsubscriber _unsubscriber;
};

}
