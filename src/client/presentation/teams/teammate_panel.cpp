/*
 * Shows the squad as rows of name, class icon, colour, status and health. Each update walks the
 * players of the snapshot, keeps those for whom both teammate info and player info are known, and
 * finds or creates the row by identity. Name, icon and colour are written when a row is created,
 * status and health on each pass. The panel maps identities to rows taken from a pool and erases
 * none, so a row stays when its player drops out of the query.
 */
#include "client/presentation/teams/teammate_panel.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/hud/widgets/health_bar_view.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "client/battle/identities/create_identity_system.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/classes/player_class_config.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/pooling/object_pool.h"

namespace Mechanic::Battle::Impl::Client
{

using Component::Teams::TeammatePanel;
using Component::Teams::TeammateView;
using Lib::Engine::Color;
using Lib::Engine::Ref;
using Lib::Engine::Sprite;
using Shared::Component::Identity;
using Shared::Component::Stats::Health;
using Shared::Component::Stats::HealthMax;
using System::Teams::TeammatePanelSystem;

// Rows come from a pool and may have shown somebody else: this has to overwrite all that OnUpdate
// doesn't set on each pass.
void TeammateView::Initialize(std::string_view playerName, Ref<Sprite> classIcon, const Color& color)
{
    _name->SetCaption(playerName);
    _classIcon->SetSprite(classIcon);
    for (auto& marker : _colorMarkers)
        marker->SetColor(color);
}

App::Client::Battle::Views::HealthBarView& TeammateView::HealthBar() const { return *_healthBar; }
App::Client::Battle::Views::TeammateStatusIcon& TeammateView::StatusIcon() const { return *_statusIcon; }

void TeammateView::Describe(Lib::Engine::TypeBuilder<TeammateView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_name, .Required = true),
        FIELD(_classIcon, .Required = true),
        FIELD(_colorMarkers),
        FIELD(_healthBar, .Required = true),
        FIELD(_statusIcon, .Required = true),
    });
}

TeammateView* TeammatePanel::TryGetView(std::uint32_t identity) const
{
    // find rather than operator[]: asking for an unknown identity must not add an entry.
    const auto found = _identityToTeammateView.find(identity);
    return found == _identityToTeammateView.end() ? nullptr : found->second.Get();
}

// For an identity that TryGetView doesn't know. A second call would take another row and overwrite
// the entry, and the first row would no longer be updated.
TeammateView& TeammatePanel::CreateTeammateView(std::uint32_t identity, std::string_view playerName,
                                                Ref<Sprite> playerClassIcon, const Color& playerColor)
{
    auto& view = Lib::Engine::Pooling::ObjectPool::Take(TeammateViewBlueprint, Root.Get());
    view.Initialize(playerName, playerClassIcon, playerColor);
    _identityToTeammateView[identity] = &view;
    return view;
}

void TeammatePanel::Describe(Lib::Engine::TypeBuilder<TeammatePanel>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(TeammateViewBlueprint, .Required = true),
        FIELD(Root, .Required = true),
    });
}

void TeammatePanelSystem::OnCreate()
{
    // OnUpdate fetches the panel without a check, so it relies on this.
    RequireSingleton<TeammatePanel>();
    _playersQuery = MakeQuery().All<Identity, Shared::Component::Snapshot::TagPlayer, Health, HealthMax>();
}

void TeammatePanelSystem::OnUpdate()
{
    auto& panel = EntityManager().GetSingleton<TeammatePanel>();
    _playersQuery.ForEach([&](Identity& identity, Health& health, HealthMax& healthMax) {
        const auto player = _views.PlayerInfoMapping.find(identity.Value);
        auto* mate = _updateTeammateSystem.TryGetTeammateInfo(identity.Value);
        // Strangers, and teammates whose name isn't known yet, are passed over; the next update
        // tries them again.
        if (!mate || player == _views.PlayerInfoMapping.end())
            return;

        auto* row = panel.TryGetView(identity.Value);
        if (!row)
            row = &panel.CreateTeammateView(identity.Value, player->second.Name,
                                            Lib::Engine::Deref(mate->PlayerClass).InGameIcon, mate->Color.Color());

        row->StatusIcon().SetMode(mate->Status, mate->AttackedByPlayerOrBossRecently);
        // a finishing blow leaves the fallen some health
        const bool isStanding = mate->Status == TeammateInfo::TeammateStatus::Alive;
        // KnockedDown and Dead both give an empty bar: 15 health of 100 is set as 0 of 100 then,
        // and as 15 of 100 while Alive.
        row->HealthBar().Set(isStanding ? static_cast<float>(health.Value) : 0, static_cast<float>(healthMax.Value));
    });
}

}
