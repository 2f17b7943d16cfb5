#pragma once

#include "client/battle/hud/controls/ability_buttons_query.h"
#include "engine/ecs/system.h"
#include "engine/ecs/system_group.h"
#include "engine/scene/scene_node.h"

#include <vector>

// They keep the controls in line with the state of the own fighter.
namespace Mechanic::Battle::Impl::Client::System
{

// Shows the controls of the world that the fighter is in, or those of a spectator. Nodes are switched only when that
// changes.
class UpdateBattleUiVisibilitySystem final : public Lib::Engine::ECS::System
{
public:
    enum class ScopedInputVisibilityState : std::int32_t
    {
        Entry, // before the first decision
        None,  // between the worlds
        InAstral,
        InBattle,
        Spectator
    };

    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        runs.In<Lib::Engine::ECS::PresentationSystemGroup>().Always();
    }

private:
    using State = ScopedInputVisibilityState;

    struct ScopedInput
    {
        Lib::Engine::Ref<Lib::Engine::SceneNode> Node;
        State Scope;

        bool operator==(const ScopedInput&) const = default;
    };

    void OnCreate() override;
    void OnUpdate() override;

    template <class TMarker>
    void Register(Lib::Engine::ECS::Query marked, std::vector<ScopedInput>& inputs, State scope);
    State StateOf(Lib::Engine::ECS::Entity player);
    void Apply(State state);
    void ShowWhomHeWatches(Lib::Engine::ECS::Entity player);

    State _currentInputState = State::Entry;
    std::vector<ScopedInput> _scopedShowableInputs; // shown only in their state
    std::vector<ScopedInput> _scopedHidableInputs;  // hidden only in theirs

    Lib::Engine::ECS::Query _mainPlayers;
    Lib::Engine::ECS::Query _astralInputs;
    Lib::Engine::ECS::Query _realInputs;
    Lib::Engine::ECS::Query _spectatorInputs;
    Lib::Engine::ECS::Query _hiddenFromSpectators;
    Lib::Engine::ECS::Query _keyboards;
    Lib::Engine::ECS::Query _watchers;
};

// Who is knocked down holds no button, and the server hears nothing of his.
class InterruptAbilityInputDuringSpectationSystem final : public Lib::Engine::ECS::System
{
public:
    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        runs.In<Lib::Engine::ECS::PresentationSystemGroup>().Before<UpdateBattleUiVisibilitySystem>().Always();
    }

private:
    void OnCreate() override;
    void OnUpdate() override;

    bool _isKnockedDown = false; // by the latest snapshot
    Lib::Engine::ECS::Query _mainPlayers;
    App::Client::Battle::Views::AbilityButtonsQuery _buttons;
};

// The cancel zone is there while a finger or the mouse holds a stick: no key gets there.
class ShowCancelZoneSystem final : public Lib::Engine::ECS::System
{
public:
    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        runs.In<Lib::Engine::ECS::PresentationSystemGroup>().After<UpdateBattleUiVisibilitySystem>();
    }

private:
    void OnCreate() override;
    void OnUpdate() override;

    Lib::Engine::ECS::Query _zones;
    App::Client::Battle::Views::AbilityButtonsQuery _buttons;
};

// A dead player's controls go; those for watching stay while a teammate lives.
class StartDeathEffectsSystem final : public Lib::Engine::ECS::System
{
public:
    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        runs.In<Lib::Engine::ECS::PresentationSystemGroup>();
    }

private:
    void OnCreate() override;
    void OnUpdate() override;

    bool IsAnyTeammateAlive() const;

    Lib::Engine::ECS::Query _deadPlayers;
    Lib::Engine::ECS::Query _controls;
};

namespace AstralWorld
{

class UpdateAstralWorldAutoExitTimerSystem final : public Lib::Engine::ECS::System
{
public:
    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        runs.In<Lib::Engine::ECS::PresentationSystemGroup>().After<UpdateBattleUiVisibilitySystem>();
    }

private:
    void OnCreate() override;
    void OnUpdate() override;

    Lib::Engine::ECS::Query _astralPlayers;
    Lib::Engine::ECS::Query _timers;
};

}

}
