#pragma once

#include "client/battle/hud/a_view.h"
#include "client/battle/hud/hud_names.h"
#include "client/battle/hud/inventory_view_model.h"
#include "client/battle/input/input_collector.h"
#include "config/resources/resource_id.h"
#include "ui/views/initializable_ref.h"

namespace App::Client::Battle::Views
{

// A button with a cooldown. The server's is the true one; this copy follows its events.
//
// The cooldown runs only while the node is on, and ends when it goes off: whoever hides a button switches a child.
class BaseAbilityButton : public AView<InventoryViewModel>
{
public:
    Lib::Engine::Resources::ResourceId<Configs::AbilityConfig> AbilityConfigId{};
    Battle::InputCollector InputCollector;

    virtual void StartCooldown() = 0;
    virtual void UndoCooldown() {}
    virtual void ChangeCooldown(float /*amount*/) {}

    static void Describe(TypeBuilder<BaseAbilityButton>& type);

protected:
    void TakeCooldownOf(const Configs::AbilityConfig& ability);

    // A run is the wait for one charge. After its end the timer holds what was left of its last frame.
    bool IsCooldownRunning() const { return _isCooldownRunning; }
    float CooldownTimer() const { return _cooldownTimer; }
    void RunCooldownFrom(float seconds);
    void StopCooldown() { _isCooldownRunning = false; }
    virtual void OnCooldownFinished() = 0;

    // A subclass that overrides one of them calls this one's too.
    void OnUpdate() override;
    void OnDisabled() override;

    Lib::Engine::UI::FloatInitializableRef _cooldown;     // the share that is left
    Lib::Engine::UI::StringInitializableRef _secondsLeft; // while it runs
    Ref<Image> _icon;
    Ref<CanvasGroup> _blocker;

private:
    void AdvanceCooldown(float step);
    void ShowSecondsLeft();

    float _cooldownDuration = 0;
    float _cooldownEnd = 0; // after whole ticks
    float _cooldownRollbackFactor = 1;
    float _cooldownTimer = 0;
    int _shownSeconds = 0;
    bool _isCooldownRunning = false;
    std::int64_t _startFrame = 0;
};

}
