#include "client/battle/hud/controls/input_state_systems.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/hud/controls/action_buttons.h"
#include "client/battle/hud/controls/cancel_ability_zone.h"
#include "client/battle/hud/controls/input_markers.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "client/battle/hud/controls/timer_views.h"
#include "client/battle/input/pc_input_controller.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace App::Client::Battle::Views;
using namespace Shared::Component::Stats;
using Lib::Engine::ECS::Entity;
using Lib::Engine::ECS::Query;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Spectation::Spectator;

void UpdateBattleUiVisibilitySystem::OnCreate()
{
    _mainPlayers = MakeQuery().All<TagMainPlayer>();

    auto& entities = EntityManager();
    _astralInputs = entities.MakeQuery().All<TagAstralWorldInput>();
    _realInputs = entities.MakeQuery().All<TagRealWorldInput>();
    _spectatorInputs = entities.MakeQuery().All<TagSpectatorInput>();
    _hiddenFromSpectators = entities.MakeQuery().All<TagHiddenDuringSpectatorInput>();
    _keyboards = entities.MakeQuery().All<PcInputController>();
    _watchers = entities.MakeQuery().All<SpectatorButtons>();
}

void UpdateBattleUiVisibilitySystem::OnUpdate()
{
    Register<TagAstralWorldInput>(_astralInputs, _scopedShowableInputs, State::InAstral);
    Register<TagRealWorldInput>(_realInputs, _scopedShowableInputs, State::InBattle);
    Register<TagSpectatorInput>(_spectatorInputs, _scopedShowableInputs, State::Spectator);
    Register<TagHiddenDuringSpectatorInput>(_hiddenFromSpectators, _scopedHidableInputs, State::Spectator);

    // the world may know the fighter before the scene is there, whose nodes would miss the first state
    if (_scopedShowableInputs.empty())
        return;

    _mainPlayers.ForEach([&](Entity player) {
        if (const auto state = StateOf(player); state != _currentInputState)
            Apply(state);
        ShowWhomHeWatches(player);
    });
    // nothing is his until the fighter is known
    if (_currentInputState == State::Entry)
        Apply(State::None);
}

void UpdateBattleUiVisibilitySystem::ShowWhomHeWatches(Entity player)
{
    auto* spectator = EntityManager().Find<Spectator>(player);
    auto* identity = EntityManager().Find<Shared::Component::Identity>(player);
    if (spectator && identity)
        _watchers.ForEach(
            [&](SpectatorButtons& buttons) { buttons.ShowWatched(spectator->SpectatedIdentity == identity->Value); });
}

template <class TMarker>
void UpdateBattleUiVisibilitySystem::Register(Query marked, std::vector<ScopedInput>& inputs, State scope)
{
    marked.ForEach([&](Entity entity, TMarker& marker) {
        // a node that is shown again comes with a new entity
        if (const ScopedInput input{&marker.GetTarget(), scope}; std::ranges::count(inputs, input) == 0)
            inputs.push_back(input);
        EntityManager().Remove<TMarker>(entity);
    });
}

auto UpdateBattleUiVisibilitySystem::StateOf(Entity player) -> State
{
    auto& entities = EntityManager();
    if (entities.Has<ExitingAstralWorld>(player))
        return State::None;
    if (entities.Has<InAstralWorld>(player))
        return State::InAstral;
    if (!entities.Has<InRealWorld>(player))
        return _currentInputState;
    return entities.Has<Spectator>(player) ? State::Spectator : State::InBattle;
}

void UpdateBattleUiVisibilitySystem::Apply(State state)
{
    _currentInputState = state;

    for (auto& input : _scopedShowableInputs)
        if (input.Node)
            input.Node->SetActive(state == input.Scope);
    for (auto& input : _scopedHidableInputs)
        if (input.Node)
            input.Node->SetActive(state != input.Scope);

    _keyboards.ForEach([&](PcInputController& keyboard) { keyboard.Enabled = state != State::Spectator; });
}

void InterruptAbilityInputDuringSpectationSystem::OnCreate()
{
    _mainPlayers = MakeQuery().All<TagMainPlayer>();
    _buttons = AbilityButtonsQuery(EntityManager());
}

void InterruptAbilityInputDuringSpectationSystem::OnUpdate()
{
    // in frames without a snapshot he lies there too
    _mainPlayers.ForEach([this](Entity player) { _isKnockedDown = EntityManager().Has<TagKnockedDown>(player); });
    if (_isKnockedDown)
        _buttons.ForEachJoystickAbilityButton([](JoystickAbilityButton& button) { button.InterruptInput(); });
}

void ShowCancelZoneSystem::OnCreate()
{
    _zones = MakeQuery().All<CancelAbilityZone>();
    _buttons = AbilityButtonsQuery(EntityManager());
}

void ShowCancelZoneSystem::OnUpdate()
{
    bool isHeld = false;
    _buttons.ForEachJoystickAbilityButton([&](JoystickAbilityButton& button) {
        isHeld |= !button.Control->IsJoystickHidden() && !button.Control->IsHeldByKey();
    });
    _zones.ForEach([&](CancelAbilityZone& zone) { zone.Show(isHeld); });
}

void StartDeathEffectsSystem::OnCreate()
{
    _deadPlayers = MakeQuery().All<TagMainPlayer, TagDead>();
    _controls = EntityManager().MakeQuery().All<CharacterControlView>();
}

void StartDeathEffectsSystem::OnUpdate()
{
    _controls.ForEach([&](CharacterControlView& controls) {
        if (!controls.AnimationStarted && !(controls.KeepShownIfTeammatesAlive() && IsAnyTeammateAlive()))
            controls.HideAnimated();
    });
}

bool StartDeathEffectsSystem::IsAnyTeammateAlive() const
{
    if (const auto* team = World().FindSystem<Teams::UpdateTeammateSystem>())
        for (const auto& [identity, teammate] : team->IdentityToTeammate())
            if (teammate.Status == Teams::TeammateInfo::TeammateStatus::Alive)
                return true;
    return false;
}

void AstralWorld::UpdateAstralWorldAutoExitTimerSystem::OnCreate()
{
    _astralPlayers = MakeQuery().All<TagMainPlayer, InAstralWorld>();
    _timers = EntityManager().MakeQuery().All<AstralWorldAutoExitTimer>();
}

void AstralWorld::UpdateAstralWorldAutoExitTimerSystem::OnUpdate()
{
    _astralPlayers.ForEach([&](InAstralWorld& astral) {
        _timers.ForEach([&](AstralWorldAutoExitTimer& timer) { timer.SetTimer(astral.AutoExitAstralWorldTimer); });
    });
}

}
