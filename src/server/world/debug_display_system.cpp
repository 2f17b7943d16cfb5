/*
 * Draws the chosen overlays anew on each update. OnUpdate fetches the line drawer and opens a
 * batch, then the Draw methods walk the matching entities through ForEach and end in Line and
 * Circle, which turn flat battle places into 3D ones. The switches are fixed when the system is
 * made, so a changed setting needs a new system. The drawing methods rely on the drawer that
 * OnUpdate has fetched and must not run before it. From one update to the next the system itself
 * keeps the colours it has given to bots.
 */
#include "server/world/debug_display_system.h"

#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/ground/jps_constants.h"
#include "bots/path_finding/auto_navigation_system.h"
#include "bots/path_finding/path_smoothing.h"
#include "bots/perception/bot_blackboard_system.h"
#include "bots/tasks/bot_world_state.h"
#include "core/math/vector_extension.h"
#include "engine/base/numbers.h"
#include "engine/ecs/query.h"
#include "engine/ecs/world.h"
#include "engine/render/camera.h"
#include "engine_support/developer/colors_extensions.h"
#include "engine_support/developer/fast_debug_line_drawer.h"
#include "engine_support/rendering/camera_extensions.h"

#include <algorithm>
#include <cmath>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using namespace Component::Movement;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Component::Stats::TagAlive;
using Lib::Engine::ColorsExtensions;
using Lib::Engine::Rgb;
using Lib::Engine::Mathematics::VectorExtension;
using Server::Component::BotIdComponent;
using Server::Component::NavigationTarget;

namespace
{

constexpr std::int32_t BatchId = 0;

// in cells, above and below the middle of a view
constexpr int VISIBLE_GRID_SIZE_Y = 25;

constexpr auto White = Rgb(0xFFFFFF);
constexpr auto Grey = Rgb(0xA0A0A0);
constexpr auto Black = Rgb(0x000000);
constexpr auto Red = Rgb(0xFF0000);
constexpr auto Orange = Rgb(0xFF8000);
constexpr auto Yellow = Rgb(0xFFFF00);
constexpr auto Green = Rgb(0x00FF00);
constexpr auto Cyan = Rgb(0x00FFFF);
constexpr auto Blue = Rgb(0x0000FF);
constexpr auto Magenta = Rgb(0xFF00FF);

}

// T is handed to the callback, while Others merely narrow the query; a callback that needs one of
// them fetches it from the entity manager. An entity without a TransformComponent is not visited,
// as it has no place to draw at.
template <class T, class... Others, class Draw>
void DebugDisplaySystem::ForEach(const Draw& draw)
{
    ECS::Query query = EntityManager().MakeQuery().All<TransformComponent, T, Others...>();
    query.ForEach([&](Entity entity, TransformComponent& transform, T& component) {
        draw(entity, transform.Position, component);
    });
}

void DebugDisplaySystem::OnUpdate()
{
    // The pointer is null until the first update, and Line and Circle use it unchecked, so this
    // must come before any drawing.
    _drawer = &Lib::Engine::FastDebugLineDrawer::Instance();
    _drawer->StartBatch(BatchId);

    if (_setting.IsShowActor)
        DrawActors();
    DrawRadii();
    DrawAims();
    DrawMovement();
    if (_setting.IsShowDeathZone)
        DrawDeathZone();
    if (_setting.IsShowGridMap)
        DrawGridMaps();
    DrawNavigation();
}

// a cross whose long arm points ahead
void DebugDisplaySystem::DrawActors()
{
    ForEach<TagAlive>([&](Entity actor, Vector2 place, auto&) {
        float rotation = EntityManager().Get<TransformComponent>(actor).Rotation;
        // Rotation is in radians and counts from the y axis: 0 gives ahead (0, 1) and aside (1,
        // 0), a quarter turn gives ahead (1, 0) and aside (0, -1).
        Vector2 ahead(std::sin(rotation), std::cos(rotation));
        Vector2 aside(ahead.y, -ahead.x);
        Line(place - 0.3f * ahead, place + 0.6f * ahead, White);
        Line(place - 0.3f * aside, place + 0.3f * aside, White);
    });
}

void DebugDisplaySystem::DrawRadii()
{
    using namespace Component::Stats;

    if (_setting.IsShowColliderRadius)
        ForEach<Component::ColliderRadius>(
            [&](Entity, Vector2 place, auto& radius) { Circle(place, radius.Value, Green); });
    // A negative aiming radius is drawn as 0, so that the drawer gets no negative size.
    if (_setting.IsShowAutoTargetRadius)
        ForEach<AbilityAimingRadius, TagAlive>(
            [&](Entity, Vector2 place, auto& radius) { Circle(place, std::max(radius.AimingRadius, 0.0f), Blue); });
    if (_setting.IsShowAttackRadius)
        ForEach<Component::Mob::AttackRadius, TagAlive>(
            [&](Entity, Vector2 place, auto& radius) { Circle(place, radius.Value, Orange); });
    // VisionRadius has to be present but is not drawn; the circle shows the value of
    // VisibilityRadius.
    if (_setting.IsShowVisibility)
        ForEach<VisibilityRadius, TagAlive, TagPlayer, VisionRadius>(
            [&](Entity, Vector2 place, auto& radius) { Circle(place, radius.GetValue(), Grey); });
}

void DebugDisplaySystem::DrawAims()
{
    if (_setting.IsShowAutoTarget)
    {
        ForEach<PrimaryAutoAim, TagAlive>([&](Entity, Vector2 place, auto& aim) { ArrowTo(place, aim.Value, Blue); });
        ForEach<SecondaryAutoAim, TagAlive>([&](Entity, Vector2 place, auto& aim) { ArrowTo(place, aim.Value, Cyan); });
    }

    if (_setting.IsShowAimCandidates)
        ForEach<AutoAimPrimaryCandidateHolder, AutoAimSecondaryCandidateHolder, TagPlayer>(
            [&](Entity player, Vector2 place, auto& primary) {
                // Bots are left out here, which keeps the candidates of human players readable.
                // The query cannot do it, since ForEach has no way to exclude a component.
                if (EntityManager().Has<BotIdComponent>(player))
                    return;
                ArrowTo(place, primary.Target, Red);
                // Get needs no check, because the query has already asked for the secondary
                // holder.
                ArrowTo(place, EntityManager().Get<AutoAimSecondaryCandidateHolder>(player).Target, Yellow);
            });
}

// A velocity is drawn as the way of one second.
void DebugDisplaySystem::DrawMovement()
{
    if (_setting.IsShowLookDirection)
    {
        // The arrow is one unit long whatever the length of the stored direction. A zero direction
        // gives an arrow from a place to itself, which Arrow drops.
        ForEach<LookDirection, TagAlive>([&](Entity, Vector2 place, auto& look) {
            Arrow(place, place + VectorExtension::NormalizedOrZero(look.Value), White);
        });
        // The desired velocity shares the switch of the look direction. Unlike the look arrow it
        // does not ask for TagAlive, and neither do the two velocities below.
        ForEach<DesiredVelocity>(
            [&](Entity, Vector2 place, auto& velocity) { Arrow(place, place + velocity.Value, Yellow); });
    }
    if (_setting.IsShowActualVelocity)
        ForEach<ActualVelocity>(
            [&](Entity, Vector2 place, auto& velocity) { Arrow(place, place + velocity.Value, Magenta); });
    // A plain line without a head tells the external velocity from the others, which are arrows.
    if (_setting.IsShowExternalVelocity)
        ForEach<ExternalVelocity>(
            [&](Entity, Vector2 place, auto& velocity) { Line(place, place + velocity.Value, Red); });
}

void DebugDisplaySystem::DrawDeathZone()
{
    // Without a zone in the world nothing is drawn. Red is the circle as it is now, white the one
    // that comes next.
    if (auto* zone = EntityManager().FindSingleton<Component::DeathZone::DeathZone>())
    {
        Circle(zone->CurrentPosition, zone->CurrentRadius, Red);
        Circle(zone->NextPosition, zone->NextRadius, White);
    }
}

void DebugDisplaySystem::DrawGridMaps()
{
    for (auto* camera : Lib::Engine::Camera::AllEnabled())
        DrawDebugGridMap(
            {VectorExtension::To2D(GetGroundPointCameraLooksAt(camera->GetTransform())), camera->Aspect()});
    // This view comes on top of those of the cameras and does not replace them.
    if (ViewWithoutCamera)
        DrawDebugGridMap(*ViewWithoutCamera);
}

// a dash on each cell on which nobody can stand
void DebugDisplaySystem::DrawDebugGridMap(const View& view)
{
    auto middle = _ground.GetGridCellByCoords(view.GroundPoint);
    // The width follows from the fixed height: an aspect of 1.6 gives 25 * 1.6 = 40 cells to
    // either side, so a view covers up to 80 by 50 cells. Fractions are cut off.
    int halfWidth = Lib::Engine::TruncTo<int>(VISIBLE_GRID_SIZE_Y * view.Aspect);
    auto size = _ground.GetSize();

    // Both ranges are cut to the map, since IsTraversable is asked by cell index. With the middle
    // at x = 10 and a half width of 40, x runs from 0 to 49. A view wholly beside the map leaves
    // an empty range and draws nothing.
    for (int x = std::max(middle.X() - halfWidth, 0); x < std::min(middle.X() + halfWidth, size.x); ++x)
        for (int y = std::max(middle.Y() - VISIBLE_GRID_SIZE_Y, 0);
             y < std::min(middle.Y() + VISIBLE_GRID_SIZE_Y, size.y); ++y)
            if (!_ground.IsTraversable(x, y))
            {
                auto place = Lib::Engine::Pathfinding::GraphCell{{x, y}}.GetCenterPosition();
                Line(place - 0.15f, place + 0.15f, Black);
            }
}

void DebugDisplaySystem::DrawNavigation()
{
    if (_setting.IsShowBotNavigation)
        ForEach<NavigationTarget, BotIdComponent, TagAlive>(
            [&](Entity bot, Vector2 place, auto& target) { DrawBot(bot, place, target.Position); });

    // The system may be absent from this world, in which case there are no routes to show.
    auto* navigation = World().FindSystem<AutoNavigationSystem<SingleProbeSmoothingStrategy>>();
    if (_setting.IsShowAutoNavigation && navigation)
        ForEach<NavigationTarget, TagAlive>([&](Entity walker, Vector2, auto&) {
            auto route = navigation->RouteOf(walker);
            // Starts at 1 to join each point with the one before it: four points give three lines,
            // and an empty route or a single point gives none.
            for (std::size_t i = 1; i < route.size(); ++i)
                Line(route[i - 1], route[i], Cyan);
        });
}

// where he walks, how far that is from what he is after, and the circle of his order
void DebugDisplaySystem::DrawBot(Entity bot, Vector2 place, Vector2 target)
{
    // The null position marks a bot that has nowhere to go; without this check an arrow would lead
    // to that meaningless place.
    if (target == NavigationTarget::Null.Position)
        return;
    auto color = ColorOfBot(bot);
    Arrow(place, target, color);

    // Looked up after the arrow is drawn, so a world without these two systems still shows where
    // the bot walks.
    auto* states = World().FindSystem<BotWorldStateSystem>();
    auto* blackboards = World().FindSystem<BotBlackboardSystem>();
    if (!states || !blackboards)
        return;
    // What the bot is after may have no place, or may be gone; then this line is left out and the
    // order's circle is still tried.
    if (auto* goal = EntityManager().Find<TransformComponent>(states->GetWorldState(bot).CurrentMovementTarget))
        Line(target, goal->Position, color);
    auto& order = blackboards->GetBlackboard(bot).CurrentOrder;
    if (auto* centre = order.FindCentre(EntityManager()))
        Circle(*centre, order.Radius, color);
}

// A bot gets the next colour of the palette when it is first drawn and keeps it from then on. The
// count of known bots is the index, taken round the palette: with ten colours the eleventh bot
// finds a count of 10 and shares index 0 with the first. Removing entries from the map would shift
// the count and hand out colours that are still in use.
DebugDisplaySystem::Color DebugDisplaySystem::ColorOfBot(Entity bot)
{
    auto& colors = ColorsExtensions::DEBUG_COLORS;
    auto* known = _botToColor.Find(bot);
    return known ? *known : _botToColor.Add(bot, colors[_botToColor.Count() % colors.size()]);
}

void DebugDisplaySystem::Line(Vector2 from, Vector2 to, Color color)
{
    _drawer->DrawLine(VectorExtension::To3D(from), VectorExtension::To3D(to), color);
}

void DebugDisplaySystem::Circle(Vector2 center, float radius, Color color)
{
    _drawer->DrawCircle(VectorExtension::To3D(center), radius, color);
}

void DebugDisplaySystem::Arrow(Vector2 from, Vector2 to, Color color)
{
    if (from == to)
        return;

    // The two strokes of the head run back from the tip and to either side, with a fixed size
    // however long the arrow is. From (0, 0) to (2, 0), back is (-0.3, 0) and aside is (0, 0.15),
    // so the strokes end at (1.7, 0.15) and (1.7, -0.15).
    auto back = 0.3f * VectorExtension::NormalizedOrZero(from - to);
    Vector2 aside(back.y / 2, -back.x / 2);
    Line(from, to, color);
    Line(to, to + back + aside, color);
    Line(to, to + back - aside, color);
}

void DebugDisplaySystem::ArrowTo(Vector2 from, Entity target, Color color)
{
    // Find allows for a target that has no transform, where Get would demand one.
    if (auto* transform = EntityManager().Find<TransformComponent>(target))
        Arrow(from, transform->Position, color);
}

}
