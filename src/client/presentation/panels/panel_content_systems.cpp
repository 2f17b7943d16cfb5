#include "client/presentation/panels/panel_content_systems.h"

#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/stats/status/status_config.h"
#include "client/battle/hud/controls/timer_views.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component;
using namespace Shared::Component::Stats;
using App::Client::Battle::Views::InteractiveCastingTimerView;
using Casting::CastingComponent;
using Client::Component::ParentComponent;
using Client::Component::TagDataFromServer;
using Client::Component::TagHasChildComponent;
using Motion::Status::StatusFeedbackComponent;
using Shared::Configs::StatusFeedbackView;

void UpdateHpStatSystem::OnCreate() { _healthy = MakeQuery().All<TagDataFromServer, Identity, Health, HealthMax>(); }

void UpdateHpStatSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _healthy.ForEach([&](Entity data, Identity& identity, Health& health, HealthMax& maximum) {
        auto* panel = _panels.Find(identity.Value);
        if (!panel)
            return;
        const bool alwaysShowHp = entities.Has<InRealWorld>(data) && (entities.Has<Snapshot::TagPlayer>(data) ||
                                                                      entities.Has<Mob::CaptureTargetComponent>(data));
        auto* captor = entities.Find<Mob::CaptureSourceComponent>(data);
        panel->UpdateStats(health.Value, maximum.Value, alwaysShowHp, captor && captor->NumCaptured != 0);
    });
}

void UpdateCastingTimerSystem::OnCreate()
{
    _playerFromServeGroup = MakeQuery().All<TagDataFromServer, Snapshot::TagMainPlayer, Identity>();
}

void UpdateCastingTimerSystem::OnUpdate()
{
    _playerFromServeGroup.ForEach([&](Entity data, Identity& identity) {
        Lib::Engine::Guard(this, [&] { UpdatePlayer(data, identity.Value); });
    });
}

void UpdateCastingTimerSystem::UpdatePlayer(Entity data, std::uint32_t identity)
{
    auto* panel = _panels.Find(identity);
    auto* own = panel ? panel->CastingTimer.Get() : nullptr;
    auto* hud = EntityManager().FindSingleton<InteractiveCastingTimerView>();
    auto* large = hud ? &hud->CastingTimerView() : nullptr;

    // who falls while he casts has no panel any more
    auto* cast = own ? EntityManager().Find<CastingComponent>(data) : nullptr;
    auto* ability = cast ? cast->AbilityId().Resource() : nullptr;
    auto* shown = !ability ? nullptr : ability->InteractiveCasting ? large : own;

    for (auto* timer : {own, large})
        if (timer && timer != shown)
            timer->SetVisible(false);
    if (std::exchange(_ability, ability) != ability)
        _castEnd = 0; // that of another cast
    if (shown)
        Show(*shown, *cast, *ability);
}

void UpdateCastingTimerSystem::Show(CastingTimerView& timer, const CastingComponent& cast,
                                    const Shared::Configs::AbilityConfig& ability)
{
    timer.SetVisible(true);
    timer.InteractiveCasting = ability.InteractiveCasting;

    // What is told goes in the server's steps, and is a little ahead or behind.
    constexpr double mostUneven = 0.1;
    const double end = Time().Elapsed + double(cast.TimeLeft);
    if (std::abs(end - _castEnd) > mostUneven)
        _castEnd = end;
    const float duration = ability.CastingDuration;
    timer.SetProgress(duration > 0 ? static_cast<float>(_castEnd - Time().Elapsed) / duration : 0);

    if (cast.IsAttack())
    {
        auto* weapon = Shared::Configs::WeaponConfig::GetWeaponByAbility(&ability);
        timer.SetIcon(weapon ? weapon->Placeholder : nullptr);
        return;
    }
    timer.SetIcon(Shared::Configs::CardConfig::GetSpriteByAbility(&ability));
}

void CreateStatusIconSystem::OnCreate()
{
    _withoutIcon = MakeQuery().All<StatusFeedbackComponent, StatusFeedbackView>().None<TagHasChildComponent>();
}

void CreateStatusIconSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _withoutIcon.ForEach([&](Entity status, StatusFeedbackComponent& config, StatusFeedbackView& view) {
        auto* panel = _panels.Find(view.TargetIdentity);
        auto* row = panel ? panel->StatusContainer.Get() : nullptr;
        auto& sprite = Lib::Engine::Deref(config.Value.Resource()).Icon;
        if (!row || !sprite)
            return;

        if (auto icon = row->TryCreateStatusIcon(entities, sprite))
        {
            entities.Add(icon->Entity(), ParentComponent{status});
            entities.Add<TagHasChildComponent>(status);
        }
    });
}

}
