#pragma once

#include "client/battle/hud/hud_names.h"
#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Client::Component
{

// At the top of the screen: how long the zone still waits or moves, who is left, and whom the player has beaten.
class BattleStatusPanelProxy final : public App::Client::Battle::Views::SceneBehaviour
{
public:
    // in seconds
    void SetDeathZoneTimerValue(float timerTimeLeft, bool isChanging);
    void SetPlayerCounters(int numPlayersAlive, int numKills);

    static void Describe(Lib::Engine::TypeBuilder<BattleStatusPanelProxy>& type);

private:
    template <class T>
    using Ref = Lib::Engine::Ref<T>;

    Ref<Lib::Engine::Sprite> _iconOn;  // the zone moves; the panel is authored with it
    Ref<Lib::Engine::Sprite> _iconOff; // it waits
    Ref<Lib::Engine::TextLabel> _deathZoneTimerText;
    Ref<Lib::Engine::Image> _deathZoneTimerIcon;
    Ref<Lib::Engine::TextLabel> _playerAliveCounterText;
    Ref<Lib::Engine::TextLabel> _killsCounterText;
    bool _changed = false; // the icon is that of waiting
};

}

namespace Mechanic::Battle::Impl::Client::System
{

class UpdateBattleStatusPanelSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;
};

}
