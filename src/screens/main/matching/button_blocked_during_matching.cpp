#include "screens/main/matching/button_blocked_during_matching.h"

#include "app/meta/meta_facade.h"
#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine_support/localization/localization_manager.h"
#include "meta/states/matching_info_state.h"
#include "ui/modals/auto_hide_info_popup_view.h"
#include "ui/routing/route_activators.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;

void ButtonBlockedDuringMatching::OnCreated()
{
    _button = Node().FindComponent<Button>();
    _uiRouteActivatorButton = Node().FindComponent<UI::Routing::UIRouteActivatorButton>();
}

void ButtonBlockedDuringMatching::OnEnabled()
{
    AddListenerWith(_button->OnClick(), {this, &ButtonBlockedDuringMatching::OnClick}, _unsubscriber);
    SubscribeAndFireWith(MetaFacade::Current().GetStateProperty<States::MatchingInfoState>(),
                         {this, &ButtonBlockedDuringMatching::OnMatchingState}, _unsubscriber);
}

void ButtonBlockedDuringMatching::OnMatchingState(const std::shared_ptr<States::MatchingInfoState>& info)
{
    using enum Mechanic::Matching::Model::MatchingState;
    const auto state = info->State;

    // these don't tell whether he is queued
    if (state == None || state == InActiveBattle || state == LeaveFailed)
        return;

    _uiRouteActivatorButton->RouteEnabled = state != WaitingForBattle && state != RequestedMatching;
}

void ButtonBlockedDuringMatching::OnClick()
{
    if (_uiRouteActivatorButton->RouteEnabled)
        return;

    if (_refusalSound)
        _refusalSound->GetAudioData().Play();

    const auto popup = std::make_shared<UI::ModalWindows::AutoHideInfoPopupView::Settings>();
    popup->Message = Lib::Localization::LocalizationManager::Instance().LocalizeKey(BLOCKED_BUTTON_MSG, "", true);
    popup->AnchoredPosition = Vector2(0, 0);
    popup->Height = 300;
    popup->Show();
}

void ButtonBlockedDuringMatching::Describe(TypeBuilder<ButtonBlockedDuringMatching>& type)
{
    type.Define<SceneBehaviour>({FIELD(_refusalSound)});
    type.Needs<Button>();
    type.Needs<UI::Routing::UIRouteActivatorButton>();
}

}
