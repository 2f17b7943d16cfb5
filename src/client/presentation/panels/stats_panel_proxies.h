#pragma once

#include "engine/scene/scene_behaviour.h"

#include <string_view>

namespace App::Client::Battle::Views
{
class CastingTimerView;
class HealthBarView;
class StatusContainerProxy;
}

namespace Lib::Engine
{
class Canvas;
class Image;
class Sprite;
}

// The panels that float above fighters and monsters.
namespace Mechanic::Battle::Impl::Client
{

using Lib::Engine::Ref;
using Lib::Engine::SceneNode;

class StatsPanelProxy final : public Lib::Engine::SceneBehaviour
{
public:
    // A design has those of these parts that it needs.
    Ref<App::Client::Battle::Views::HealthBarView> HealthBar;
    Ref<App::Client::Battle::Views::CastingTimerView> CastingTimer;
    Ref<App::Client::Battle::Views::StatusContainerProxy> StatusContainer;
    Ref<SceneNode> AimingMarkerView; // while it is on, the bar shows too
    Ref<SceneNode> NameGO;
    Ref<Lib::Engine::Image> ClassIcon;
    Ref<SceneNode> CapturedIconGo;
    Ref<SceneNode> Root; // what hides the panel; its own node stays on, so that systems find it

    // Nothing of the last owner stays.
    void Init(bool isPlayer, std::string_view actorName, Ref<Lib::Engine::Sprite> icon, float healthPerBar);
    void UpdateStats(int health, int healthMax, bool alwaysShowHp, bool showCaptureIcon);
    void SetVisible(bool visible);

    static void Describe(Lib::Engine::TypeBuilder<StatsPanelProxy>& type);

private:
    bool _hasStats = false;
};

// On a fighter or monster: where his panel floats, and which one he gets.
class StatsAttachmentPointProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Ref<Lib::Engine::Transform> Value; // above the head
    Ref<StatsPanelProxy> StatsPanelBlueprint;
    Ref<StatsPanelProxy> StatsPanelBlueprintForMainPlayer;
    Ref<StatsPanelProxy> StatsPanelBlueprintForTeammate;
    Ref<Lib::Engine::Sprite> DefaultIcon; // of who has no class

    const Ref<StatsPanelProxy>& GetStatsPanelBlueprint(bool isMainPlayer, bool isTeammate) const;

    static void Describe(Lib::Engine::TypeBuilder<StatsAttachmentPointProxy>& type);
};

// Keeps its node over a point of the world. While that is far from the screen, the node's canvas is off.
class InterfaceToWorldProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Ref<Lib::Engine::Transform> Value;

    static void Describe(Lib::Engine::TypeBuilder<InterfaceToWorldProxy>& type);
};

// Marks the panels' canvas. It doesn't snap to pixels: what follows a walking fighter would tremble.
class PixelPerfectCanvasProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Ref<Lib::Engine::Canvas> Canvas;

    static void Describe(Lib::Engine::TypeBuilder<PixelPerfectCanvasProxy>& type);

private:
    void FindCanvas();
};

}
