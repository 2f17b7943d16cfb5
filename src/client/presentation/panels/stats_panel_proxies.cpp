#include "client/presentation/panels/stats_panel_proxies.h"

#include "client/battle/hud/controls/timer_views.h"
#include "client/battle/hud/widgets/health_bar_view.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;

void StatsPanelProxy::Init(bool isPlayer, std::string_view actorName, Ref<Sprite> icon, float healthPerBar)
{
    _hasStats = false;
    HealthBar->Node().SetActive(false);
    HealthBar->SetHealthPerBar(healthPerBar);

    if (CastingTimer)
        CastingTimer->SetVisible(false);
    if (CapturedIconGo)
        CapturedIconGo->SetActive(false);
    if (ClassIcon)
    {
        ClassIcon->SetSprite(icon);
        ClassIcon->Node().SetActive(bool(icon));
    }
    if (!NameGO)
        return;
    NameGO->SetActive(isPlayer);
    if (auto label = NameGO->FindComponentBelow<TextLabel>(true))
        label->SetCaption(actorName);
}

void StatsPanelProxy::UpdateStats(int health, int healthMax, bool alwaysShowHp, bool showCaptureIcon)
{
    // while the bar is off, a value leaves no trail of damage: none of the last owner's
    if (!std::exchange(_hasStats, true))
        HealthBar->Set(static_cast<float>(health), static_cast<float>(healthMax));

    const bool isWounded = 0 < health && health < healthMax;
    HealthBar->Node().SetActive(isWounded || alwaysShowHp || (AimingMarkerView && AimingMarkerView->IsActive()));
    if (ClassIcon)
        ClassIcon->Node().SetActive(alwaysShowHp && ClassIcon->GetSprite());
    if (CapturedIconGo)
        CapturedIconGo->SetActive(showCaptureIcon);
    HealthBar->Set(static_cast<float>(health), static_cast<float>(healthMax));
}

void StatsPanelProxy::SetVisible(bool visible) { Root->SetActive(visible); }

void StatsPanelProxy::Describe(TypeBuilder<StatsPanelProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(HealthBar, .Required = true),
        FIELD(CastingTimer),
        FIELD(StatusContainer),
        FIELD(AimingMarkerView),
        FIELD(NameGO),
        FIELD(ClassIcon),
        FIELD(CapturedIconGo),
        FIELD(Root, .Required = true),
    });
    type.Needs<InterfaceToWorldProxy>();
}

const Ref<StatsPanelProxy>& StatsAttachmentPointProxy::GetStatsPanelBlueprint(bool isMainPlayer, bool isTeammate) const
{
    if (isMainPlayer)
        return StatsPanelBlueprintForMainPlayer;
    return isTeammate ? StatsPanelBlueprintForTeammate : StatsPanelBlueprint;
}

void StatsAttachmentPointProxy::Describe(TypeBuilder<StatsAttachmentPointProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(Value, .Required = true),
        FIELD(StatsPanelBlueprint, .Required = true),
        FIELD(StatsPanelBlueprintForMainPlayer),
        FIELD(StatsPanelBlueprintForTeammate),
        FIELD(DefaultIcon),
    });
}

void InterfaceToWorldProxy::Describe(TypeBuilder<InterfaceToWorldProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(Value)});
    type.Needs<ECS::SceneNodeEntity, Lib::Engine::Canvas>();
}

void PixelPerfectCanvasProxy::FindCanvas()
{
    Canvas = Node().FindComponent<Lib::Engine::Canvas>();
    Canvas->SnapsToPixels = false;
}

void PixelPerfectCanvasProxy::Describe(TypeBuilder<PixelPerfectCanvasProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(Canvas)});
    type.Needs<Lib::Engine::Canvas, ECS::SceneNodeEntity>();
    type.AfterLoad<&PixelPerfectCanvasProxy::FindCanvas>();
}

}
