#pragma once

#include "engine_support/scene/tags.h"
#include "meta/states/squad_state.h"
#include "screens/main/figure/menu_mannequins.h"

// What the canvas shows over a figure.
namespace App::Client::Meta::Views
{

using Mechanic::Friends::Model::SquadStatus;

// Says that the figure's clothes are on their way: of a download at once, of a load only when it lasts.
class CharacterLoadingPanelPresenter final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<CharacterLoadingPanelPresenter>& type);

private:
    void OnStarted() override;
    void OnUpdate() override;
    void OnDisabled() override { _lastState.reset(); }

    Ref<IMenuMannequinOwner> GetMannequinOwner();
    Fiber UpdateStateWithDelay(ContentLoadingState newState);

    Ref<SceneNode> _mannequinOwnerDirectRef;
    Lib::Engine::FindByTagObjectRef<IMenuMannequinOwner> _mannequinOwnerRef;
    Ref<AnimatedShowing> _downloadingShowing;
    Ref<AnimatedShowing> _loadingShowing;
    float _showLoadingDelay = 0.5f;

    std::optional<ContentLoadingState> _lastState; // none when its routine may have been cut short
    Ref<IMenuMannequinOwner> _mannequinOwner;
    FiberHandle _updateStateRoutine;
};

// The card of somebody in the squad. The player's own has only the sign that he is ready.
class PlayerSquadInfoView final : public SceneBehaviour
{
public:
    void Init(const States::SquadMemberState& member);
    void Init(SquadStatus status);
    void TearDown();

    static void Describe(TypeBuilder<PlayerSquadInfoView>& type);

private:
    Ref<SceneNode> _classInfoHolder;
    Ref<Image> _classIcon;
    Ref<TextLabel> _classNameText;
    Ref<SceneNode> _playerInfoHolder;
    Ref<TextLabel> _playerNameText;
    Ref<TextLabel> _leaguePointsText;
    Ref<SceneNode> _avatarHolder;
    Ref<SceneNode> _readyIconHolder;
};

}
