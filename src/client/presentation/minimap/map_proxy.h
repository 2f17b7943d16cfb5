#pragma once

#include "client/battle/hud/hud_names.h"
#include "client/presentation/teams/relations.h"

namespace Lib::Engine
{
class Animator;
class Ellipse;
}

namespace Mechanic::Battle::Impl::Client::Component
{

using App::Client::Battle::Views::Button;
using App::Client::Battle::Views::Color;
using App::Client::Battle::Views::Image;
using App::Client::Battle::Views::RectTransform;
using App::Client::Battle::Views::Ref;
using App::Client::Battle::Views::SceneBehaviour;
using App::Client::Battle::Views::SceneNode;
using App::Client::Battle::Views::Sprite;
using App::Client::Battle::Views::TypeBuilder;

// The minimap: a window over the whole map. A tap makes the window large, the next one small again.
//
// All that lies on the map hangs on its lower left corner, where the world begins.
class MapProxy final : public SceneBehaviour
{
public:
    Ref<RectTransform> Map;
    Ref<RectTransform> DangerArea;
    Ref<RectTransform> SaveArea;
    Ref<RectTransform> DashedLine; // runs up from its lower end

    Ref<SceneNode> IconTeammateBlueprint;
    Ref<SceneNode> IconEnemyBlueprintWithClass;
    Ref<SceneNode> IconDefaultMobBlueprint;

    bool IsExpanded = false;

    static void Describe(TypeBuilder<MapProxy>& type);

private:
    void OnStarted() override;
    void OnDestroyed() override;
    void ExpandCollapse();

    Ref<Lib::Engine::Animator> _expandAnimator;
    Ref<Button> _expandButton;
};

// An icon whose picture is chosen by whom it stands for.
class MapIcon final : public SceneBehaviour
{
public:
    void SetIcon(Ref<Sprite> sprite);

    static void Describe(TypeBuilder<MapIcon>& type);

private:
    Ref<Image> _icon;
};

// The icon of a monster that can be captured. Once a friend has it, it shows how far it strikes; for its captor also
// how far he may go.
class CaptureTargetMiniMapIconView final : public SceneBehaviour
{
public:
    // `mapScale` is in the world's units for one of the map.
    void InitRadiuses(float attackRadius, float holdRadius, float mapScale);
    void SetState(CaptureStateEnum state);

    static void Describe(TypeBuilder<CaptureTargetMiniMapIconView>& type);

private:
    void OnStarted() override { SetState(CaptureStateEnum::NotCaptured); }

    Ref<RectTransform> _attackRadiusRect;
    Ref<RectTransform> _holdRadiusRect;
    Ref<Lib::Engine::Ellipse> _iconEllipse;
    Color _friendColor;
    Color _neutralColor;
};

}
