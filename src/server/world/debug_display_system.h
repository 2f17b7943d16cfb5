#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/base/color.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/system_group.h"
#include "engine/ecs/system_schedule.h"
#include "server/world/debug_display_setting.h"

#include <optional>

namespace Lib::Engine
{
class FastDebugLineDrawer;
}

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

namespace Mechanic::Battle::Impl::Shared::System
{

// Draws what the server's world knows over the scene, for developers. It changes nothing in the battle.
class DebugDisplaySystem final : public ECS::System
{
public:
    // The path grid is drawn around the point at which somebody looks.
    struct View
    {
        Vector2 GroundPoint;
        // width by height
        float Aspect;
    };

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::LateSimulationSystemGroup>(); }

    explicit DebugDisplaySystem(const Lib::Engine::Pathfinding::BakedGraphProvider& ground,
                                const DebugDisplaySetting& setting = DebugDisplaySetting::Create())
        : _ground(ground),
          _setting(setting)
    {}

    // for programs that look without a camera
    std::optional<View> ViewWithoutCamera;

protected:
    void OnUpdate() override;

private:
    using Color = Lib::Engine::Color;

    // Calls draw(Entity, its place, T&) for those with a T and all of Others.
    template <class T, class... Others, class Draw>
    void ForEach(const Draw& draw);

    void DrawActors();
    void DrawRadii();
    void DrawAims();
    void DrawMovement();
    void DrawDeathZone();
    void DrawGridMaps();
    void DrawDebugGridMap(const View& view);
    void DrawNavigation();
    void DrawBot(Entity bot, Vector2 place, Vector2 target);

    Color ColorOfBot(Entity bot);

    void Line(Vector2 from, Vector2 to, Color color);
    void Circle(Vector2 center, float radius, Color color);
    void Arrow(Vector2 from, Vector2 to, Color color);
    // nothing for a target without a place
    void ArrowTo(Vector2 from, Entity target, Color color);

    const Lib::Engine::Pathfinding::BakedGraphProvider& _ground;
    const DebugDisplaySetting _setting;
    // during an update
    Lib::Engine::FastDebugLineDrawer* _drawer = nullptr;
    Lib::Engine::Map<Entity, Color> _botToColor;
};

}
