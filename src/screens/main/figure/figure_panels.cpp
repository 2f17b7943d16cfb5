#include "screens/main/figure/figure_panels.h"

#include "config/classes/player_class_config.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/waits.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/scene/scene_behaviour_extensions.h"
#include "screens/view_parts.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void CharacterLoadingPanelPresenter::OnStarted()
{
    using enum ContentLoadingState;
    _mannequinOwner = GetMannequinOwner();
    _lastState = _downloadingShowing->IsShown() ? Downloading : _loadingShowing->IsShown() ? Loading : None;
}

Ref<IMenuMannequinOwner> CharacterLoadingPanelPresenter::GetMannequinOwner()
{
    return _mannequinOwnerDirectRef ? _mannequinOwnerDirectRef->FindComponent<IMenuMannequinOwner>()
                                    : _mannequinOwnerRef.Value();
}

void CharacterLoadingPanelPresenter::OnUpdate()
{
    const auto state = _mannequinOwner ? _mannequinOwner->MannequinLoadingState() : ContentLoadingState::None;
    if (std::exchange(_lastState, state) != state)
        RestartFiber(*this, _updateStateRoutine, UpdateStateWithDelay(state));
}

Fiber CharacterLoadingPanelPresenter::UpdateStateWithDelay(ContentLoadingState newState)
{
    if (newState == ContentLoadingState::Loading)
        co_await Seconds(_showLoadingDelay);
    _downloadingShowing->AnimateIsShown(newState == ContentLoadingState::Downloading);
    _loadingShowing->AnimateIsShown(newState == ContentLoadingState::Loading);
}

void PlayerSquadInfoView::Init(const States::SquadMemberState& member)
{
    if (auto* playerClass = member.EquippedClassConfig)
    {
        _classIcon->SetSprite(playerClass->InGameIcon);
        WriteKey(_classNameText, playerClass->NameKey());
        ShowPart(_classInfoHolder, true);
    }
    WriteValue(_playerNameText, member.MetaData ? member.MetaData->Name : "");
    WriteNumber(_leaguePointsText, member.LeaguePoints);
    ShowPart(_playerInfoHolder, true);
    ShowPart(_avatarHolder, true);
    Init(member.StatusInSquad);
}

void PlayerSquadInfoView::Init(SquadStatus status) { ShowPart(_readyIconHolder, status == SquadStatus::Ready); }

void PlayerSquadInfoView::TearDown()
{
    for (auto& holder : {_classInfoHolder, _playerInfoHolder, _avatarHolder, _readyIconHolder})
        ShowPart(holder, false);
}

void CharacterLoadingPanelPresenter::Describe(TypeBuilder<CharacterLoadingPanelPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_mannequinOwnerDirectRef),
        FIELD(_mannequinOwnerRef),
        FIELD(_downloadingShowing, .Required = true),
        FIELD(_loadingShowing, .Required = true),
        FIELD(_showLoadingDelay),
    });
}

void PlayerSquadInfoView::Describe(TypeBuilder<PlayerSquadInfoView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_classInfoHolder),
        FIELD(_classIcon, .Required = true),
        FIELD(_classNameText),
        FIELD(_playerInfoHolder),
        FIELD(_playerNameText),
        FIELD(_leaguePointsText),
        FIELD(_avatarHolder),
        FIELD(_readyIconHolder),
    });
}

}
