/*
 * Chooses the point one bot should walk to and writes it into Goal, which navigation then follows.
 * Update deals first with a bot that may not walk, then with one held up at a wall, then with one
 * still escaping from such a spot, and only after these lets FollowMode apply the movement mode.
 * Roaming and fleeing modes keep their goal until ShouldChangeNavigationTargetPosition or a rule
 * of their own calls for a new random draw, so the bot doesn't waver. What must last from tick to
 * tick lives in Mode and Goal, as the object itself holds no other lasting state.
 */
#include "bots/movement/bot_movement.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/visibility/visibility_grid.h"
#include "bots/path_finding/path_smoothing.h"
#include "bots/perception/bot_blackboard.h"
#include "core/logging/debug_logger.h"
#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"
#include "engine/physics2d/collision_scene2d.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Server::Component
{

void Describe(Lib::Engine::EnumBuilder<BotMovementMode>& values)
{
    values.Define({VALUE(ToCurrentTarget), VALUE(ToCurrentTargetPosition), VALUE(ToPosition),
                   VALUE(ToRandomPositionInSafeZone), VALUE(FromCurrentTarget), VALUE(StayingAtTheSamePosition),
                   VALUE(ToRandomPositionInRadiusFromPlayer), VALUE(FromAllThreats),
                   VALUE(ToRandomPositionInOrderRadius), VALUE(FollowCurrentTarget),
                   VALUE(MoveAlongWithCurrentTarget)});
}

std::string BotMovementModeData::GetDesc() const
{
    return Lib::Engine::Format("MovementMode: {0} Radius: {1} RespectConstrains: {2}", MovementMode, Radius,
                               RespectConstrains);
}

}

namespace Mechanic::Battle::Impl::Server::Bots
{

using namespace Lib::Engine::Mathematics;
using namespace Shared::Component::Movement;
using Component::NavigationTarget;
using Lib::Engine::Format;
using Lib::Engine::Logging::DebugLogger;
using Shared::System::WAYPOINT_RADIUS;

// Two points that coincide give the zero vector: a dot product with it is 0, and a step along it
// goes nowhere.
static Vector2 DirectionOf(Vector2 way) { return VectorExtension::NormalizeSafely(way, {0, 0}); }

// A fighter without the component counts as standing outside, with an empty set, so two fighters
// in the open compare as equal.
static Lib::Struct::FixedUshortSet4 BuildingsOf(const ECS::EntityManager& entities, Entity actor)
{
    auto* inside = entities.Find<Shared::Component::Stats::LocatedInsideBuildings>(actor);
    return inside ? inside->Value : Lib::Struct::FixedUshortSet4();
}

// The order counts. The stuck test runs even during an escape, so a bot that is held up again gets
// another goal and a new two seconds.
void BotMovement::Update()
{
    if (!Entities.Get<ActionPermissions>(Bot).AllowWalk)
    {
        Goal = Place;
        // Time spent unable to walk mustn't count as standing still, or the bot could seem stuck
        // as soon as he may walk again.
        Mode.LastMovedTime = Now;
    }
    else if (!DetectedStucking() && !FinishUnstucking())
        FollowMode();
}

bool BotMovement::DetectedStucking()
{
    // the mover stops a fighter 0.52 from a wall
    constexpr float Touch = 0.55f;
    constexpr float UnstuckingSeconds = 2;

    // The exchange stores the present place and hands back the last one, so this measures a single
    // step. It has to come before the returns below, or the next step would be measured from an
    // outdated place.
    if (glm::distance(std::exchange(Mode.BotLastPosition, Place), Place) >= SAME_POSITION_DISTANCE)
        Mode.LastMovedTime = Now;

    // still a velocity here: navigation makes it a direction later in the tick
    float wanted = glm::length(Entities.Get<DesiredVelocity>(Bot).Value);
    // Who doesn't want to walk, or has nowhere to go, can't be hindered.
    if (wanted == 0 || Goal == NavigationTarget::Null.Position)
        return false;

    float made = glm::length(Entities.Get<ActualVelocity>(Bot).Value);
    // The floor of 0.1 keeps a bot at a standstill from causing a division by zero.
    float factor = wanted / std::max(made, 0.1f);
    double still = Now - Mode.LastMovedTime;
    // The smaller the loss of speed, the longer it must last. Wanting 6 and making 2.5 gives 2.4,
    // which counts at once. Making 3.75 gives 1.6 and needs more than 2 seconds without a real
    // step; making 5 gives 1.2 and needs more than 5.
    bool isHindered = factor > 2 || (still > 2 && factor > 1.5f) || (still > 5 && factor > 1.1f);
    // Slowness away from walls isn't being stuck. The physics query comes last, so it is spent
    // only on a hindered bot.
    if (!isHindered || !Lib::Engine::CollisionScene2D::Main().OverlapsAny(Place, Touch, Walls))
        return false;

#ifdef ENABLE_DEBUG_LOGGING
    auto text = [](Vector2 vector) { return Format("({0}, {1})", vector.x, vector.y); };
    DebugLogger::Log(Format("Bot Stuck for {0} at Position: {1} Trying to Move to {2} DesiredV: {3} ActualV: {4} "
                            "Stuck Factor {5}",
                            still, text(Place), text(Goal), wanted, made, factor));
#endif
    Goal = GetRandomTraversablePositionInsideSafeZone();
    // FinishUnstucking reads these two fields in later ticks to know how long the mode must wait.
    Mode.UnstuckingMovementDuration = UnstuckingSeconds;
    Mode.StuckTime = Now;
    return true;
}

// True while the escape lasts, which keeps FollowMode from overwriting its goal. Stuck at 10 with
// a duration of 2, the bot is free of it once Now is past 12.
bool BotMovement::FinishUnstucking()
{
    if (Now - Mode.StuckTime > Mode.UnstuckingMovementDuration)
        return false;
    // An escape goal reached early is followed by another one, so the bot keeps moving until the
    // time is up.
    if (ShouldChangeNavigationTargetPosition())
        Goal = GetRandomTraversablePositionInsideSafeZone();
    return true;
}

void BotMovement::FollowMode()
{
    using enum Component::BotMovementMode;

    // Without a target, the modes that need one leave the goal alone.
    auto* target = Entities.Find<Shared::Component::Space::TransformComponent>(MovementTarget);
    switch (Mode.MovementMode)
    {
    // This may lead to a spot at fighting distance or to the edge of the order's circle; the next
    // mode goes to the target itself.
    case ToCurrentTarget:
        Goal = target ? GetPositionWithConstrains(target->Position) : Goal;
        return;
    case ToCurrentTargetPosition:
        Goal = target ? target->Position : Goal;
        return;
    case ToPosition:
        Goal = Mode.Position;
        return;
    case StayingAtTheSamePosition:
        Goal = Place;
        return;
    case ToRandomPositionInSafeZone:
        if (ShouldChangeNavigationTargetPosition())
            Goal = GetRandomTraversablePositionInsideSafeZone();
        return;
    // The circle is centred on the bot himself and so travels with him.
    case ToRandomPositionInRadiusFromPlayer:
        return RoamAround(Place);
    case ToRandomPositionInOrderRadius:
        return RoamAround(Mode.Position);
    case FollowCurrentTarget:
        // The void() branch gives both sides of the conditional the same type, so without a target
        // nothing happens.
        return target ? RoamAround(target->Position) : void();
    case MoveAlongWithCurrentTarget:
        return target ? MoveAlongWith(target->Position) : void();
    case FromCurrentTarget:
        return target ? MoveFrom(target->Position) : void();
    case FromAllThreats:
        return MoveFromAllThreats();
    }
    // Each case returns, so only a value without a case gets here, and the goal stays as it was.
    DebugLogger::LogError("BotMovementSystem", Format("Bot has incorrect movement type {0}!", Mode.MovementMode));
}

void BotMovement::RoamAround(Vector2 centre)
{
    // The distance test matters when the centre moves: a goal 6 from a followed target is dropped
    // once the target has walked so far that it lies outside the radius.
    if (glm::distance(Goal, centre) > Mode.Radius || ShouldChangeNavigationTargetPosition())
        Goal = GetRandomTraversablePositionInsideRadius(centre, Mode.Radius);
}

void BotMovement::MoveFrom(Vector2 threat)
{
    auto toThreat = DirectionOf(threat - Place);
    // The goal must lie within about 41 degrees of straight away from the threat. With the threat
    // due east, a goal due west gives -1 and stays, while one due north gives 0 and is replaced.
    if (glm::dot(toThreat, DirectionOf(Goal - Place)) > -DIRECTIONS_ARE_ALIGNED_COS ||
        ShouldChangeNavigationTargetPosition())
        Goal = GetRandomTraversablePositionAwayFromTarget(toThreat);
}

void BotMovement::MoveFromAllThreats()
{
    // Sums one push away from each threat. A mob pushes with weight 1 at whatever distance.
    Vector2 escape{0, 0};
    for (auto& mob : Blackboard.PreyingMobs)
        if (Entities.Exists(mob.Actor))
            escape += DirectionOf(Place - mob.Position);
    // A player's push fades with distance: 2 * (1 - 3 / 15) = 1.6 at distance 3, 1 at 7.5, and
    // nothing from 15 on. Close players thus outweigh a mob.
    for (auto& player : Blackboard.VisiblePlayersNear)
        if (Entities.Exists(player.Actor))
            escape += DirectionOf(Place - player.Position) * PLAYER_THREAT_FACTOR *
                      std::clamp(1 - player.DistanceToBot / PLAYER_AS_CURRENT_THREAT_MAX_DISTANCE, 0.f, 1.f);
    // Pushes that cancel out, or no threats at all, leave no direction, so a random one is taken.
    escape = MathExtension::NormalizeOrRandom(escape);

    // Astray means more than about 41 degrees off the escape direction. That alone replaces the
    // goal only after the interval has passed, since the sum shifts as the threats move; a reached
    // or lost goal is replaced at once.
    bool runsAstray = glm::dot(escape, MathExtension::NormalizeOrRandom(Goal - Place)) < DIRECTIONS_ARE_ALIGNED_COS;
    if ((runsAstray && Mode.NextDirectionChangeTime < Now) || ShouldChangeNavigationTargetPosition())
    {
        Goal = GetRandomTraversablePositionAwayFromTarget(-escape);
        // MoveAlongWith uses the same field, so a wait begun in one of the two modes still holds
        // after a change to the other.
        Mode.NextDirectionChangeTime = Now + MINIMAL_INTERVAL_OF_DIRECTION_CHANGE_DURING_RUN_AWAY;
    }
}

// He makes for somewhere ahead of the other.
void BotMovement::MoveAlongWith(Vector2 companion)
{
    constexpr float Ahead = 10, Leeway = 7.5f;

    auto* velocity = Entities.Find<ActualVelocity>(MovementTarget);
    if (!velocity)
        return;

    auto toGoal = DirectionOf(Goal - companion);
    // For a companion who stands still the goal's own direction serves as heading. The two then
    // agree and the goal stays, unless it lies exactly on him.
    auto heading = VectorExtension::NormalizeSafely(velocity->Value, toGoal);
    bool runsAstray = glm::dot(toGoal, heading) < DIRECTIONS_ARE_ALIGNED_COS;
    if ((runsAstray && Mode.NextDirectionChangeTime < Now) || ShouldChangeNavigationTargetPosition())
    {
        Mode.NextDirectionChangeTime = Now + MINIMAL_INTERVAL_OF_DIRECTION_CHANGE_DURING_MOVING_ALONG;
        // With the companion at (0, 0) and walking along x, the draw is made within 7.5 of (10,
        // 0).
        Goal = GetRandomTraversablePositionInsideRadius(companion + Ahead * heading, Leeway);
    }
}

// The test common to the modes that keep a goal: it is reached, unset, taken by the zone or not on
// free ground. EPS makes a bot standing right at the waypoint radius count as arrived.
bool BotMovement::ShouldChangeNavigationTargetPosition() const
{
    // who leans against a wall stands in one of its cells, and leaves a goal there that nobody reaches
    return glm::distance(Place, Goal) - EPS < WAYPOINT_RADIUS || Goal == NavigationTarget::Null.Position ||
           Zone.Contains(Goal) || !Ground.IsTraversable(Goal);
}

// From where he can fight the target.
Vector2 BotMovement::GetPositionWithConstrains(Vector2 target) const
{
    // For a target outside the order's circle the bot goes to the edge nearest to it: with centre
    // (0, 0), radius 10 and target (30, 0), that is (10, 0).
    auto& order = Blackboard.CurrentOrder;
    if (auto* centre = order.FindCentre(Entities);
        Mode.RespectConstrains && centre && !order.IsInside(Entities, target))
        return *centre + order.Radius * DirectionOf(target - *centre);

    // he can't fight through a building's walls
    if (Entities.Has<Shared::Component::Stats::LocatedInsideBuildings>(MovementTarget) &&
        BuildingsOf(Entities, MovementTarget) != BuildingsOf(Entities, Bot))
        return target;

    // Keeps the spot while its distance to the target is within a quarter of the ability radius, 6
    // to 10 for a radius of 8. A bot who has arrived, or hasn't moved for a second, gets a new
    // one.
    float reach = glm::distance(Goal, target);
    bool isGoalStillGood = Now - Mode.LastMovedTime < STAYING_IN_THE_SAME_POSITION_FOR_TOO_LONG_SEC &&
                           reach >= 0.75f * MinAbilityRadius && reach <= 1.25f * MinAbilityRadius &&
                           glm::distance(Place, Goal) >= WAYPOINT_RADIUS + EPS;
    return isGoalStillGood ? Goal : GetRandomTraversablePositionAroundTarget(target);
}

Vector2 BotMovement::GetRandomTraversablePositionAroundTarget(Vector2 target) const
{
    // For a target inside buildings, the spot must lie in the very same ones.
    const auto buildings = BuildingsOf(Entities, MovementTarget);
    for (int i = 0; i < MAX_RANDOM_POSITION_GENERATION_TRIES; ++i)
    {
        // who fights from afar stays on his side
        float radius = i < MAX_RANDOM_POSITION_GENERATION_TRIES / 2 ? MinAbilityRadius : MinAbilityRadius / 2;
        // With a radius of 4, the first five tries stay on the arc facing the bot. The last five
        // use 2, which is below the close range, and so may fall on any side.
        auto side = radius < CLOSE_RANGE_ABILITIES_DISTANCE || Place == target
                        ? MathExtension::RandomOnUnitCircle()
                        : MathExtension::RandomOnUnitArc(DirectionOf(Place - target), CIRCLE_PART_DEGREES);
        auto spot = target + radius * side;

        // The first spot outside those buildings, or a missing grid, ends the search, and the bot
        // goes straight to the target.
        if (buildings != Lib::Struct::FixedUshortSet4())
            if (auto* cell = Hideouts ? Hideouts->GetCell(spot) : nullptr;
                !cell || cell->LocatedInsideBuildings != buildings)
                return target;

        // The sight line runs from the spot back to the target, hence the reversed side and the
        // radius as its length.
        if (Ground.IsTraversable(spot) && MathExtension::IsLineOfSightClear(spot, radius, -side, 0, Walls))
            return spot;
    }
    return target;
}

Vector2 BotMovement::GetRandomTraversablePositionInsideRadius(Vector2 centre, float radius) const
{
    for (int i = 0; i < MAX_RANDOM_POSITION_GENERATION_TRIES; ++i)
    {
        auto direction = MathExtension::RandomOnUnitCircle();
        // The distance is drawn evenly, not the area, so spots gather near the centre: half of
        // them fall in the inner half of the radius.
        if (auto spot = centre + Lib::Engine::Random::Float(0, radius) * direction; Ground.IsTraversable(spot))
            return spot;
    }
    return Goal;
}

Vector2 BotMovement::GetRandomTraversablePositionInsideSafeZone() const
{
    // A next radius of 0 would leave just the centre to draw, so the current radius takes its
    // place.
    return GetRandomTraversablePositionInsideRadius(Zone.NextPosition,
                                                    Zone.NextRadius == 0 ? Zone.CurrentRadius : Zone.NextRadius);
}

// Away, or to either side, or past the threat: wherever the circle leaves room to run.
Vector2 BotMovement::GetRandomTraversablePositionAwayFromTarget(Vector2 botToTargetDirection) const
{
    const auto away = -botToTargetDirection;
    // The order is the preference. With the threat at (1, 0) the tries are (-1, 0), (0, -1), (0,
    // 1) and last (1, 0), past the threat.
    for (auto direction : {away, Vector2(-away.y, away.x), Vector2(away.y, -away.x), botToTargetDirection})
        if (auto spot = GetRandomTraversablePositionAwayFromTargetInDirection(direction))
            return *spot;
    return GetRandomTraversablePositionInsideSafeZone();
}

std::optional<Vector2> BotMovement::GetRandomTraversablePositionAwayFromTargetInDirection(Vector2 direction) const
{
    constexpr float Leeway = 15;

    float room = 0;
    // Room is the way along the ray to the edge of the circle. The negated comparison also turns
    // down a value that isn't a number.
    if (!VectorExtension::RayCircleIntersection(direction, Place, Zone.CurrentPosition, Zone.CurrentRadius, room) ||
        !(room >= MIN_DISTANCE_TO_ZONE_TO_RUN_AWAY))
        return std::nullopt;
    // With 80 of room the draw is made within 15 of the point 60 ahead, short of the edge. If no
    // try finds free ground, the present goal is the result and the caller tries no other
    // direction.
    return GetRandomTraversablePositionInsideRadius(Place + 0.75f * room * direction, Leeway);
}

}
