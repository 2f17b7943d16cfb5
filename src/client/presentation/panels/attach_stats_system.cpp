#include "client/presentation/panels/attach_stats_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "client/battle/world/camera_proxy.h"
#include "client/presentation/equipment/equipment_proxy.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/app_settings/app_settings.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/rect_math.h"
#include "engine/device/screen.h"
#include "engine/render/camera.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas.h"
#include "engine_support/pooling/object_pool.h"

namespace Mechanic::Battle::Impl::Client::System
{

using Client::Component::TagDataFromServer;
using Lib::Engine::Canvas;
using Lib::Engine::Rect;
using Lib::Engine::Screen;
using Lib::Engine::Vector2;
using Lib::Engine::Vector3;
using Lib::Engine::Pooling::ObjectPool;
using Shared::Component::Identity;
using Shared::Component::Inventory::PlayerClassComponent;
using Shared::Component::Stats::TagAlive;

float AttachStatsSystem::HealthPerBar()
{
    return Shared::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.HealthPerBar;
}

bool AttachStatsSystem::ShowsDebugNames() { return App::Settings::AppSettings::AreBotsDebuggingEnabled(); }

void AttachStatsSystem::OnCreate()
{
    RequireSingleton<PixelPerfectCanvasProxy>();
    _gone = MakeQuery().All<TagDataFromServer, Identity>().None<TagAlive>();
    _alive = MakeQuery().All<TagDataFromServer, Identity, TagAlive>();
}

void AttachStatsSystem::OnUpdate()
{
    _mainPlayer = TryGetMainPlayerInfoForRelations(EntityManager()).value_or(_mainPlayer);
    if (_mainPlayer.Identity == 0)
        return;

    _gone.ForEach([&](Identity& identity) { DetachStats(identity.Value); });
    _alive.ForEach([&](Entity data, Identity& identity) {
        if (!IdentityToStatsMap.Find(identity.Value))
            AttachStats(data, identity.Value);
    });
}

void AttachStatsSystem::DetachStats(std::uint32_t identity)
{
    if (auto* panel = IdentityToStatsMap.Find(identity))
        SetVisible(*panel, false);
    IdentityToStatsMap.Return(identity);
}

void AttachStatsSystem::SetVisible(StatsPanelProxy& panel, bool visible)
{
    if (!visible && panel.StatusContainer)
        panel.StatusContainer->ReturnStatusIcons(EntityManager());
    panel.SetVisible(visible);
}

void AttachStatsSystem::AttachStats(Entity data, std::uint32_t identity)
{
    auto& entities = EntityManager();
    const Entity view = _views.FindView(identity);
    auto* point = entities.Find<StatsAttachmentPointProxy>(view);
    if (!point)
        return;

    const bool isPlayer = entities.Has<EquipmentProxy>(view);
    const bool isMainPlayer = entities.Has<Client::Component::TagClientSidePredicted>(view);
    auto& blueprint = point->GetStatsPanelBlueprint(isMainPlayer, IsTeammate(data, identity, isPlayer));
    auto& panel = ObjectPool::Take(blueprint, &entities.GetSingleton<PixelPerfectCanvasProxy>().Node());
    IdentityToStatsMap.Add(identity, panel);

    // the player's own lies on top
    if (!isMainPlayer)
        panel.Node().SetAsFirstSibling();
    panel.Node().FindComponent<InterfaceToWorldProxy>()->Value = point->Value;

    auto* playerClass = entities.Find<PlayerClassComponent>(view);
    auto* config = playerClass ? playerClass->Config() : nullptr;
    panel.Init(isPlayer, NameOf(identity), config ? config->InGameIcon : point->DefaultIcon, _healthPerBar);
}

bool AttachStatsSystem::IsTeammate(Entity data, std::uint32_t identity, bool isPlayer)
{
    if (_teammates.TryGetTeammateInfo(identity))
        return true;

    // captives, and a fighter whom the squad doesn't know yet
    auto* team = EntityManager().Find<Shared::Component::Teams::TeamId>(data);
    return team && team->Id == _mainPlayer.TeamId &&
           (isPlayer || EntityManager().Has<Shared::Component::Mob::CaptureTargetComponent>(data));
}

std::string AttachStatsSystem::NameOf(std::uint32_t identity) const
{
    auto player = _views.PlayerInfoMapping.find(identity);
    std::string name = player == _views.PlayerInfoMapping.end() ? "" : player->second.Name;
    return _showsDebugNames ? Identity(identity).ToString() + " " + name : name;
}

void StatsPanelVisibilitySystem::OnCreate() { _shown = MakeQuery().All<TagDataFromServer, Identity>(); }

void StatsPanelVisibilitySystem::OnUpdate()
{
    auto& entities = EntityManager();
    _shown.ForEach([&](Identity& identity) {
        auto* panel = _panels.IdentityToStatsMap.Find(identity.Value);
        const Entity view = panel ? FindView(_identities, identity.Value) : Entity::Null;
        if (entities.Exists(view))
            _panels.SetVisible(*panel, !entities.Has<Client::Component::TagHiddenByVisibilitySystem>(view));
    });
}

void UpdateAttachedUiPositionSystem::OnCreate()
{
    RequireSingleton<CameraProxy>();
    _attached = MakeQuery().All<InterfaceToWorldProxy>();
}

void UpdateAttachedUiPositionSystem::OnUpdate()
{
    // units; no panel reaches so far from its place. The own one may be lifted, but its fighter is on the screen.
    constexpr float reach = 300;

    auto& camera = *EntityManager().GetSingleton<CameraProxy>().Camera;
    const Rect sight = Widened(Rect{0, 0, Screen::Width, Screen::Height}, reach * Canvas::PixelsPerUnit());
    _attached.ForEach([&](InterfaceToWorldProxy& shown) {
        if (!shown.Value)
            return;
        // what is behind the camera would appear upside down in the picture
        const Vector3 point = camera.WorldToScreenPoint(shown.Value->Position());
        const float farAway = -2 * static_cast<float>(camera.PixelWidth());
        const Vector2 place = point.z > 0 ? Vector2(point) : Vector2(farAway, 0);
        shown.GetTransform().SetPosition(Vector3(place, 0));
        shown.Node().FindComponent<Canvas>()->SetEnabled(IsInside(place, sight));
    });
}

}
