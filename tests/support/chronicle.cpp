/*
 * Turns a battle into lines of text, a list of faults and a picture. In the middle of a tick
 * Witness checks the contacts against outlines worked out here and then follows everybody's way;
 * after the tick TakeNews tells of casts and events. Contacts must be looked at before the ways,
 * because both use _places and FollowWays overwrites it with the present positions. The names and
 * colours given through Name serve the text and the picture alike, and Draw shows what has
 * gathered over the whole fight.
 */
#include "tests/support/chronicle.h"

#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/events/collision_payloads.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/stats/status/status_config.h"
#include "config/abilities/ability_config.h"
#include "engine/base/format.h"
#include "tests/support/arena.h"
#include "tests/support/script.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared::Component;
using namespace Impl::Shared::Component::ShapeData;
using Lib::Engine::Format;
using Lib::Engine::Pose2D;
using Space::TransformComponent;

// For whatever can't be traced to a named fighter.
static constexpr Colour Unknown{120, 120, 120};

namespace
{

// 0 inside
float Distance(const Points& outline, Vector2 place)
{
    if (IsInside(outline, place))
        return 0;
    float nearest = std::numeric_limits<float>::infinity();
    for (std::size_t i = 0; i < outline.size(); ++i)
    {
        // The modulo closes the outline: the last edge leads back to the first point.
        Vector2 from = outline[i], way = outline[(i + 1) % outline.size()] - from;
        float length = glm::dot(way, way);
        // How far along the edge its nearest point lies, kept between the ends. For an edge from
        // (0, 0) to (4, 0) and a place at (6, 3), 24 / 16 = 1.5 becomes 1, so the distance is
        // measured to (4, 0) and is about 3.6. An edge without length would divide by zero, so it
        // counts as its first point.
        float part = length > 0 ? std::clamp(glm::dot(place - from, way) / length, 0.0f, 1.0f) : 0;
        nearest = std::min(nearest, glm::distance(place, from + way * part));
    }
    return nearest;
}

// everything that a circle covers on its way
Points Sweep(Vector2 from, Vector2 to, float radius)
{
    // For a circle that stands still any angle would do, as the two halves then make up a whole
    // one.
    float angle = from == to ? 0 : std::atan2(to.y - from.y, to.x - from.x);
    // The front half lies around the goal and the back half around the start. For a way at angle 0
    // they run from -90 to 90 and from 90 to 270 degrees, so joining them in this order gives the
    // straight sides between.
    auto ahead = Placed(Ring(angle - Pi / 2, angle + Pi / 2, radius), {to});
    auto behind = Placed(Ring(angle + Pi / 2, angle + 3 * Pi / 2, radius), {from});
    ahead.insert(ahead.end(), behind.begin(), behind.end());
    return ahead;
}

}

Chronicle::Chronicle(Arena& arena, std::vector<Points> walls)
    : _arena(arena),
      _entities(arena.Entities),
      _walls(std::move(walls)),
      _bodies(_entities.MakeQuery().All<Stats::Health, TransformComponent>()),
      _projectiles(_entities.MakeQuery().All<ProjectileComponent, TransformComponent>()),
      _contacts(_entities.MakeQuery().All<Events::Payload::OnEnterCollisionEvent>()),
      _changes(_entities.MakeQuery().All<Events::Payload::HealthChangedEvent>()),
      _executions(_entities.MakeQuery().All<Events::Payload::AbilityExecutionEvent>()),
      _statuses(_entities.MakeQuery().All<Events::Payload::StatusAppliedEvent>()),
      _deaths(_entities.MakeQuery().All<Events::Payload::DeathEvent>())
{
    // The arena keeps this callback, so it must not tick once the chronicle is gone. It has room
    // for one witness: a second chronicle would take the place of the first.
    _arena.SetWitness([this] { Witness(); });
}

void Chronicle::Witness()
{
    _contacts.ForEach([&](Events::Payload::OnEnterCollisionEvent& contact) {
        if (_entities.Has<Stats::Health>(contact.Target))
            LookAtContact(contact.Shape, contact.Target);
    });
    FollowWays();
}

void Chronicle::FollowWays()
{
    auto follow = [&](Entity entity, Vector2 place, Colour look, float width) {
        // A known place is left alone here, so the exchange can hand back the old one while
        // storing the new. Who is seen for the first time has no way yet and is only remembered.
        auto [known, isNew] = _places.try_emplace(entity, place);
        Vector2 from = std::exchange(known->second, place);
        if (isNew || from == place)
            return;
        // Noted before the walls are tested, so the picture shows forbidden ways too.
        _ways.push_back({from, place, look, width});

        constexpr int steps = 50;
        // Tests 51 points including both ends: a way 1 long is looked at every 0.02. The first
        // point inside a wall ends the search, so one way gives at most one fault, which names the
        // end of the way and not the point in the wall.
        for (int i = 0; i <= steps; ++i)
            for (auto& wall : _walls)
                if (IsInside(wall, glm::mix(from, place, float(i) / steps)))
                {
                    _faults.push_back(Format("{0} goes through a wall at {1}", NameOf(entity), TextOf(place)));
                    return;
                }
    };
    _bodies.ForEach([&](Entity entity, TransformComponent& transform) {
        follow(entity, transform.Position, _fighters.contains(entity) ? _fighters.at(entity).Look : Unknown, 0.12f);
    });
    _projectiles.ForEach([&](Entity entity, TransformComponent& transform) {
        follow(entity, transform.Position, LookOf(entity), 0.04f);
    });
}

void Chronicle::LookAtContact(Entity shape, Entity target)
{
    auto outline = OutlineOf(shape);
    // colliders follow their entities at the end of a tick
    auto before = _places.find(target);
    // The place from the last tick is the one that was tested; a target without one is taken where
    // it stands now.
    auto place = before != _places.end() ? before->second : _entities.Get<TransformComponent>(target).Position;
    float radius = _entities.Get<ColliderRadius>(target).Value;
    if (outline.empty())
        return;

    // similar sectors share a polygon, so they may be somewhat off
    float tolerance = 0.02f + 0.1f * glm::distance(place, _entities.Get<TransformComponent>(shape).Position);
    // The allowance that grows with distance is for ring segments alone: 5 away it is 0.52, while
    // other shapes keep 0.02.
    if (!_entities.Has<RingSegmentShapeData>(shape))
        tolerance = 0.02f;
    // Distance is measured from the target's centre, so a circle of radius 0.5 may lie up to 0.5
    // plus the tolerance from the outline and still touch it.
    if (Distance(outline, place) > radius + tolerance)
        _faults.push_back(Format("{0} is hit at {1}, outside of the shape", NameOf(target), TextOf(place)));

    // Faulty hits are kept as well, so that they can be seen in the picture.
    _areas.push_back({outline, LookOf(shape)});
    _hits.push_back({Placed(Circle(radius), {place}), LookOf(shape)});
}

Points Chronicle::OutlineOf(Entity shape) const
{
    auto* transform = _entities.Find<TransformComponent>(shape);
    if (!transform)
        return {};
    Pose2D pose{transform->Position, transform->Rotation};

    if (auto* circle = _entities.Find<CircleShapeData>(shape))
        return Placed(Circle(circle->Radius), pose);
    // Moved by half its height, so that it begins at the entity instead of lying around it: a
    // height of 4 reaches from 0 to 4.
    if (auto* rect = _entities.Find<RectShapeData>(shape))
        return Placed(Rectangle({rect->Width, rect->Height}, {0, rect->Height / 2}), pose);
    // The component has degrees and Sector takes radians: 90 becomes about 1.57.
    if (auto* segment = _entities.Find<RingSegmentShapeData>(shape))
        return Placed(Sector(segment->Angle * Pi / 180, segment->MinRadius, segment->MaxRadius), pose);
    if (auto* projectile = _entities.Find<ProjectileComponent>(shape))
    {
        auto before = _places.find(shape);
        // A projectile can touch something between two ticks, so its whole way since the last one
        // counts. Without a known place it is just a circle where it is now.
        return Sweep(before != _places.end() ? before->second : pose.Position, pose.Position, projectile->Radius);
    }
    return {};
}

// A projectile that appears after the witness has looked gets its place here. Otherwise the next
// tick would take it for new and its first stretch would be missing.
std::vector<std::string> Chronicle::TakeNews()
{
    // who has just appeared starts here
    _projectiles.ForEach(
        [&](Entity entity, TransformComponent& transform) { _places.try_emplace(entity, transform.Position); });

    std::vector<std::string> news;
    TellCasts(news);
    TellEvents(news);
    return news;
}

void Chronicle::TellCasts(std::vector<std::string>& news)
{
    for (auto& [fighter, known] : _fighters)
    {
        auto* casting = _entities.Find<Casting::CastingComponent>(fighter);
        auto* ability = casting ? casting->AbilityId().Resource() : nullptr;
        if (ability && ability != known.Cast)
            news.push_back(
                Format("{0} {1} {2}", known.Name, ability->InteractiveCasting ? "holds" : "casts", ability->Name()));
        // Null as soon as nothing is cast. So a cast of 10 ticks gives one line, and the same
        // ability is told again after a pause.
        known.Cast = ability;
    }
}

void Chronicle::TellEvents(std::vector<std::string>& news)
{
    _executions.ForEach([&](Events::Payload::AbilityExecutionEvent& event) {
        auto* ability = event._ability.Resource();
        news.push_back(Format("{0} uses {1}", NameOf(event.Subject.Entity), ability ? ability->Name() : "nothing"));
    });
    _changes.ForEach([&](Events::Payload::HealthChangedEvent& event) {
        auto* health = _entities.Find<Stats::Health>(event.TargetEntity);
        // The verb carries the sign, so the amount is shown without it: a change of -30 with 70
        // left reads "loses 30, 70 left". Health is read now and not from the event, so several
        // changes told together all show the same rest.
        news.push_back(Format("{0} {1} {2}{3}, {4} left", NameOf(event.TargetEntity),
                              event.IsHeal() ? "gains" : "loses", std::abs(event.HealthDelta),
                              event.IsCrit() ? " by a critical hit" : "", health ? health->Value : 0));
    });
    _statuses.ForEach([&](Events::Payload::StatusAppliedEvent& event) {
        auto* status = event.StatusConfigId.Resource();
        news.push_back(Format("{0} gets {1}", NameOf(event.TargetEntity), status ? status->Name() : "a status"));
    });
    _deaths.ForEach([&](Events::Payload::DeathEvent& event) {
        news.push_back(Format("{0} dies", NameOf(event.Subject)));
        // Only the death of a named fighter counts, and once seen it stays so.
        _hasSeenDeath |= _fighters.contains(event.Subject);
    });
}

std::string Chronicle::NameOf(Entity entity) const
{
    if (auto known = _fighters.find(entity); known != _fighters.end())
        return known->second.Name;
    auto* actor = _entities.Find<Actor::ActorIdComponent>(entity);
    auto* config = actor ? actor->Value.Resource() : nullptr;
    return config ? config->Name() : "something";
}

// Goes from the shape to its graph node, on to the effect and to the caster, whose colour it
// takes. If a link is missing, or the caster has no name here, the answer is Unknown.
Colour Chronicle::LookOf(Entity shape) const
{
    auto* node = _entities.Find<Effect::GraphNodeReference>(shape);
    auto* effect = node ? _entities.Find<Effect::EffectComponent>(node->Effect) : nullptr;
    auto caster = effect ? _fighters.find(effect->Caster) : _fighters.end();
    return caster != _fighters.end() ? caster->second.Look : Unknown;
}

// Needs a tick beforehand: a named fighter with a collider must have a place by then, or the
// lookup at the end throws.
void Chronicle::Draw(Picture& picture) const
{
    for (auto& wall : _walls)
        picture.Fill(wall, {130, 130, 135});
    for (auto& area : _areas)
        picture.Fill(area.Outline, area.Look, 0.08f);
    // A loop of its own, so that no area's filling is painted over the edge of another.
    for (auto& area : _areas)
        picture.Outline(area.Outline, area.Look, 0.03f);
    for (auto& way : _ways)
        picture.Line(way.From, way.To, way.Look, way.Width);
    for (auto& hit : _hits)
        picture.Outline(hit.Outline, hit.Look, 0.06f);
    // where it ended
    for (auto& [fighter, known] : _fighters)
        if (auto* radius = _entities.Find<ColliderRadius>(fighter))
            picture.Fill(Placed(Circle(radius->Value), {_places.at(fighter)}), known.Look);
}

}
