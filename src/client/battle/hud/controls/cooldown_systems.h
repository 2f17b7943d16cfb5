#pragma once

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/hud/controls/ability_buttons_query.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "client/battle/prediction/replay_casting_system.h"
#include "config/abilities/ability_type.h"
#include "engine/ecs/system_group.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Client::System
{

namespace Views = App::Client::Battle::Views;

// Hands each event of the server to all buttons that show its ability.
template <class TEvent>
class AUpdateCooldownSystem : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>(); }

private:
    virtual void UpdateButton(Views::BaseAbilityButton& button, const TEvent& event) = 0;

    void OnCreate() final
    {
        _events = MakeQuery().template All<Component::TagDataFromServer, TEvent>();
        _buttons = Views::AbilityButtonsQuery(EntityManager());
    }

    void OnUpdate() final
    {
        _events.ForEach([&](TEvent& event) {
            _buttons.ForEachAbilityButton([&](Views::BaseAbilityButton& button) {
                if (!button.AbilityConfigId.IsEmpty() && button.AbilityConfigId == event.AbilityId())
                    UpdateButton(button, event);
            });
        });
    }

    ECS::Query _events;
    Views::AbilityButtonsQuery _buttons;
};

class UpdateCooldownSystem final : public AUpdateCooldownSystem<Events::Payload::AbilityCooldownEvent>
{
    void UpdateButton(Views::BaseAbilityButton& button, const Events::Payload::AbilityCooldownEvent&) override
    {
        button.StartCooldown();
    }
};

// The server has not cast what the player released.
class UpdateCooldownUndoSystem final : public AUpdateCooldownSystem<Events::Payload::AbilityCooldownUndoEvent>
{
    void UpdateButton(Views::BaseAbilityButton& button, const Events::Payload::AbilityCooldownUndoEvent&) override
    {
        button.UndoCooldown();
    }
};

class ChangeCooldownSystem final : public AUpdateCooldownSystem<Events::Payload::AbilityCooldownChangedEvent>
{
    void UpdateButton(Views::BaseAbilityButton& button,
                      const Events::Payload::AbilityCooldownChangedEvent& event) override
    {
        button.ChangeCooldown(event.Amount);
    }
};

// Asks the prediction whether the own fighter could cast now. It knows of no charges: those are the button's business.
template <class TButton, Shared::Configs::AbilityType Kind>
class CanCastButtonsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<UpdateCooldownSystem>();
    }

private:
    void OnCreate() override
    {
        _mainPlayers = MakeQuery().template All<Shared::Component::Snapshot::TagMainPlayer>();
        _buttons = EntityManager().MakeQuery().template All<TButton>();
    }

    void OnUpdate() override
    {
        auto* casting = World().template FindSystem<ReplayCastingSystem>();
        _mainPlayers.ForEach([&](ECS::Entity player) {
            _buttons.ForEach([&](TButton& button) { button.CanCast = casting->CanCast(player, button.Ability, Kind); });
        });
    }

    ECS::Query _mainPlayers;
    ECS::Query _buttons;
};

}
