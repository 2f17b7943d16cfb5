#pragma once

#include "screens/names.h"

namespace Lib::Engine::UI::Routing
{
class UIRouteActivatorButton;
}

namespace App::Client::Meta::States
{
struct MatchingInfoState;
}

namespace App::Client::Meta::Views
{

// While the player is queued, its node's route button leads nowhere and says why.
class ButtonBlockedDuringMatching final : public SceneBehaviour
{
public:
    static constexpr std::string_view BLOCKED_BUTTON_MSG = "main_screen.matching.popup.this_action_is_blocked";

    static void Describe(TypeBuilder<ButtonBlockedDuringMatching>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void OnMatchingState(const std::shared_ptr<States::MatchingInfoState>& info);
    void OnClick();

    AudioKey* _refusalSound = nullptr; // may be none

    Ref<Button> _button;
    Ref<UI::Routing::UIRouteActivatorButton> _uiRouteActivatorButton;
    Unsubscriber _unsubscriber;
};

}
