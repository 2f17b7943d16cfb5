#include "client/presentation/minimap/battle_status_panel.h"

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"

#include <fmt/format.h>

namespace Mechanic::Battle::Impl::Client
{

using Shared::Component::DeathZone::DeathZone;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Stats::PlayerKills;

void Component::BattleStatusPanelProxy::SetDeathZoneTimerValue(float timerTimeLeft, bool isChanging)
{
    if (_changed == isChanging)
    {
        _deathZoneTimerIcon->SetSprite(_changed ? _iconOn : _iconOff);
        _changed = !_changed;
    }

    // a phase's last step goes a little beyond its end
    const int seconds = std::max(0, Lib::Engine::TruncTo<int>(timerTimeLeft));
    _deathZoneTimerText->SetCaption(fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60));
}

void Component::BattleStatusPanelProxy::SetPlayerCounters(int numPlayersAlive, int numKills)
{
    _playerAliveCounterText->SetCaption(std::to_string(numPlayersAlive));
    _killsCounterText->SetCaption(std::to_string(numKills));
}

void Component::BattleStatusPanelProxy::Describe(Lib::Engine::TypeBuilder<BattleStatusPanelProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_iconOn, .Required = true),
        FIELD(_iconOff, .Required = true),
        FIELD(_deathZoneTimerText, .Required = true),
        FIELD(_deathZoneTimerIcon, .Required = true),
        FIELD(_playerAliveCounterText, .Required = true),
        FIELD(_killsCounterText, .Required = true),
    });
}

void System::UpdateBattleStatusPanelSystem::OnCreate()
{
    RequireSingleton<Component::BattleStatusPanelProxy>();
    RequireSingleton<Shared::BattleStatus>();
    RequireSingleton<DeathZone>();
    RequireSingleton<TagMainPlayer>();
}

void System::UpdateBattleStatusPanelSystem::OnUpdate()
{
    auto& entities = EntityManager();
    auto& panel = entities.GetSingleton<Component::BattleStatusPanelProxy>();
    auto& zone = entities.GetSingleton<DeathZone>();
    auto* kills = entities.Find<PlayerKills>(entities.SingletonEntity<TagMainPlayer>());

    panel.SetDeathZoneTimerValue(zone.CurrentTimerTimeLeft, zone.IsChanging);
    panel.SetPlayerCounters(std::max(1, entities.GetSingleton<Shared::BattleStatus>().NumPlayersAlive),
                            kills ? kills->Value : 0);
}

}
