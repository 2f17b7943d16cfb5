#include "client/presentation/minimap/map_proxy.h"

#include "engine/animation/animator.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/ellipse.h"
#include "engine/ui/graphics/image.h"

namespace Mechanic::Battle::Impl::Client::Component
{

void MapProxy::OnStarted() { _expandButton->OnClick().Add({this, &MapProxy::ExpandCollapse}); }

void MapProxy::OnDestroyed()
{
    if (_expandButton)
        _expandButton->OnClick().RemoveAll();
}

void MapProxy::ExpandCollapse()
{
    // the states in which the window grows and shrinks
    static constexpr std::string_view STATE_EXPAND = "Expand", STATE_COLLAPSE = "Collapse";
    static const int EXPAND_HASH = Lib::Engine::AnimatorHash("Expand");

    const auto state = _expandAnimator->State();
    if (state.Is(STATE_EXPAND) || state.Is(STATE_COLLAPSE))
        return;

    IsExpanded = !IsExpanded;
    _expandAnimator->SetBool(EXPAND_HASH, IsExpanded);
}

void MapProxy::Describe(TypeBuilder<MapProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(Map, .Required = true),
        FIELD(DangerArea, .Required = true),
        FIELD(SaveArea, .Required = true),
        FIELD(DashedLine, .Required = true),
        FIELD(IconTeammateBlueprint, .Required = true),
        FIELD(IconEnemyBlueprintWithClass, .Required = true),
        FIELD(IconDefaultMobBlueprint, .Required = true),
        FIELD(_expandAnimator, .Required = true),
        FIELD(_expandButton, .Required = true),
    });
}

void MapIcon::SetIcon(Ref<Sprite> sprite) { _icon->SetSprite(sprite); }

void MapIcon::Describe(TypeBuilder<MapIcon>& type) { type.Define<SceneBehaviour>({FIELD(_icon, .Required = true)}); }

void CaptureTargetMiniMapIconView::InitRadiuses(float attackRadius, float holdRadius, float mapScale)
{
    _attackRadiusRect->SetSizeDelta(Vector2(2 * attackRadius / mapScale));
    _holdRadiusRect->SetSizeDelta(Vector2(2 * holdRadius / mapScale));
}

void CaptureTargetMiniMapIconView::SetState(CaptureStateEnum state)
{
    const bool isOwn = state == CaptureStateEnum::CapturedPlayer;
    const bool isFriend = isOwn || state == CaptureStateEnum::CapturedTeamMate;
    _attackRadiusRect->Node().SetActive(isFriend);
    _holdRadiusRect->Node().SetActive(isOwn);
    _iconEllipse->SetColor(isFriend ? _friendColor : _neutralColor);
}

void CaptureTargetMiniMapIconView::Describe(TypeBuilder<CaptureTargetMiniMapIconView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_attackRadiusRect, .Required = true),
        FIELD(_holdRadiusRect, .Required = true),
        FIELD(_iconEllipse, .Required = true),
        FIELD(_friendColor),
        FIELD(_neutralColor),
    });
}

}
