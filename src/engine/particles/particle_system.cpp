/*
 * Simulates particles: bears them from bursts, passing time and distance moved, then ages and
 * moves them and drops the dead. AdvanceAll walks the list of switched-on systems. For each,
 * Advance settles the length of the step, and Run moves the existing particles before RunEmission
 * adds new ones through Bear. A Step holds the node's way during that time, so that births can be
 * spread along it. Systems enter the list when switched on and leave it when switched off or
 * destroyed, and Play does nothing for one outside it.
 */
#include "engine/particles/particle_system.h"

#include "engine/base/numbers.h"
#include "engine/base/rect_math.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/guard.h"
#include "engine/particles/particle_shape.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// Together they limit the rounds of one step.
constexpr float LongestStep = 10;
constexpr float ShortestRound = 0.02f;

// Sums of frame times miss the times of bursts and births by a little.
constexpr float Slack = 1e-4f;

// Never freed, so that a system destroyed while the program's statics are torn down can still
// leave the list.
std::vector<ParticleSystem*>& Enabled()
{
    static auto& systems = *new std::vector<ParticleSystem*>;
    return systems;
}

// Visits the node before its descendants, and goes on through nodes that have no system.
void ForEachSystem(const SceneNode& node, const auto& visit)
{
    if (auto system = node.FindComponent<ParticleSystem>())
        visit(*system);
    for (auto& child : node.Children())
        ForEachSystem(*child, visit);
}

Vector3 Carried(const Matrix4& matrix, const Vector3& way) { return matrix * Vector4(way, 0); }

}

ParticleSystem::ParticleSystem() = default;
ParticleSystem::~ParticleSystem() { LeaveList(); }

void ParticleSystem::OnSwitched(bool isOn)
{
    if (!isOn)
    {
        Stop(false, true);
        return LeaveList();
    }

    static RandomState seeds;
    _random = {seeds.Next()};
    _along = Luck();
    // Has to be set before Play, which returns at once while the place is negative.
    _placeInList = static_cast<int>(Enabled().size());
    Enabled().push_back(this);
    if (PlaysWhenEnabled)
        Play(false);
}

void ParticleSystem::LeaveList()
{
    if (_placeInList < 0)
        return;
    // The last system fills the gap, so its index must change with it. `last` may be this very
    // system, which is why its own place is reset only at the end.
    auto* last = Enabled()[_placeInList] = Enabled().back();
    last->_placeInList = _placeInList;
    Enabled().pop_back();
    _placeInList = -1;
}

// A negative MostParticles counts as 0, and Bear then refuses every birth.
int ParticleSystem::Capacity() const { return std::clamp(MostParticles, 0, MostEver); }

void ParticleSystem::Play(bool withChildren)
{
    if (withChildren)
        return ForEachSystem(Node(), [](ParticleSystem& system) { system.Play(false); });
    if (_isEmitting || _placeInList < 0)
        return;

    _particles.reserve(Capacity());
    _isEmitting = _isAtStart = true;
    _hasBurstAtZero = false;
    // Counts off the delay: nothing is emitted while the time is below 0.
    _time = -Delay;
    _owedByTime = _owedByWay = 0;
}

void ParticleSystem::Stop(bool withChildren, bool clears)
{
    if (withChildren)
        return ForEachSystem(Node(), [=](ParticleSystem& system) { system.Stop(false, clears); });
    _isEmitting = _isAtStart = false;
    // Held particles don't die of age, so they would stay after the stop. Others may live out
    // their lives.
    if (clears || IsHeld)
        _particles.clear();
}

void ParticleSystem::Emit(const Vector3& position, float rotation)
{
    if (!IsOn())
        return;
    _particles.reserve(Capacity());
    // Age and step are 0, so nothing moves it before its place is set. Its velocity still comes
    // from the shape.
    if (auto* particle = Bear(0, StepOf(0)))
    {
        particle->Position = IsInWorld ? position : GetTransform().PointToLocal(position);
        particle->Rotation = rotation;
    }
}

// Age counts back from the end of the step: 0 gives To, and Seconds gives From.
Vector3 ParticleSystem::Step::PlaceAt(float age) const { return Seconds > 0 ? To + (From - To) * (age / Seconds) : To; }

ParticleSystem::Step ParticleSystem::StepOf(float seconds) const
{
    auto& transform = GetTransform();
    auto& toWorld = transform.ToWorld();
    const auto up = IsInWorld ? Vector3(0, glm::length(Vector3(toWorld[1])), 0) : transform.DirectionToLocal({0, 1, 0});
    return {seconds, _lastPlace, toWorld[3], toWorld, up};
}

void ParticleSystem::Advance(float seconds)
{
    if (!IsPlaying())
        return;
    // The first step after Play only notes the node's place, so that moving the node there doesn't
    // count as way. With StartsFull it also runs through the delay and one round: a delay of 1 and
    // a duration of 5 make 6 seconds.
    if (std::exchange(_isAtStart, false))
    {
        _lastPlace = GetTransform().Position();
        seconds = StartsFull ? Delay + Duration : 0;
    }
    // Negative and NaN seconds become 0, and anything beyond the longest step is lost.
    Run(seconds > 0 ? std::min(seconds, LongestStep) : 0);
}

void ParticleSystem::Run(float seconds)
{
    const auto step = StepOf(seconds);
    // Must follow StepOf, which reads the old place as the start of the step.
    _lastPlace = step.To;

    // Done before the emission, because Bear already moves the newborn to the end of the step, and
    // because the dead would take up their room.
    for (auto& particle : _particles)
        Move(particle, seconds, step);
    std::erase_if(_particles,
                  [&](const Particle& particle) { return IsHeld ? !IsEmissionOn : particle.Age >= particle.Lifetime; });
    if (_isEmitting)
        RunEmission(step);
}

void ParticleSystem::RunEmission(const Step& step)
{
    // With a round of 0 seconds `left` would never shrink, and a looping system would go round for
    // ever.
    const float round = Duration > ShortestRound ? Duration : ShortestRound;
    for (float left = step.Seconds;;)
    {
        // With a round of 2, a time of 1.5 and 1.2 seconds left, the first pass covers 1.5 to 2
        // and leaves 0.7, and the second covers 0 to 0.7. What is left is also the age, at the end
        // of the step, of a particle born as the pass ends.
        const float from = _time;
        const bool endsRound = from + left >= round;
        _time = endsRound ? round : from + left;
        left = endsRound ? std::max(left - (round - from), 0.f) : 0;
        if (_time >= 0)
            EmitBetween(std::max(from, 0.f), _time, left, step);
        if (!endsRound)
            return;
        if (!Loops)
            break;
        _time = 0;
        _hasBurstAtZero = false;
    }
    _isEmitting = false;
}

// Of one round: after `from` and up to `to`.
void ParticleSystem::EmitBetween(float from, float to, float ageAtEnd, const Step& step)
{
    // The stretch excludes its start, so bursts at 0 need this flag to fire once a round. It is
    // set even while emission is off, or they would fire late when that comes on.
    const bool includesZero = !std::exchange(_hasBurstAtZero, true);
    if (!IsEmissionOn)
        return;

    // Both limits carry the same slack, so a burst falls into just one of two adjoining stretches.
    // One at 0.5, in a stretch that ends the step at 0.7, bears particles 0.2 seconds old.
    const float share = Duration > 0 ? to / Duration : 0;
    for (auto& burst : Bursts)
        if ((includesZero || burst.Time > from + Slack) && burst.Time <= to + Slack)
            for (int left = std::min(RoundTo<int>(burst.Count.At(share, Luck())), Capacity()); left > 0; --left)
                Bear(ageAtEnd + std::max(to - burst.Time, 0.f), step);

    const float seconds = to - from;
    if (!(seconds > 0))
        return;
    EmitEvenly(PerSecond.At(share, Luck()) * seconds, _owedByTime, ageAtEnd + seconds, ageAtEnd, step);

    // in the node's units, so that a canvas's scale doesn't count
    const float way = glm::distance(step.From, step.To) / glm::length(Vector3(step.ToWorld[0]));
    // The way is that of the whole step, so a stretch gets the part that matches its time.
    EmitEvenly(PerUnitMoved * way * seconds / step.Seconds, _owedByWay, ageAtEnd + seconds, ageAtEnd, step);
}

// One is born whenever what is owed reaches a whole number.
void ParticleSystem::EmitEvenly(float count, float& owed, float firstAge, float lastAge, const Step& step)
{
    if (!(count > 0) || !std::isfinite(count))
        return;
    const float births = std::floor(owed + count + Slack);

    // of too many, the latest are those that may still live
    for (int left = std::min(TruncTo<int>(births), Capacity()); left > 0; --left)
    {
        // With 0.4 owed and a count of 2, two are born, at (1 - 0.4) / 2 = 0.3 and (2 - 0.4) / 2 =
        // 0.8 of the stretch, and 0.4 stays owed. The slack can lift a share just above 1, hence
        // the limit.
        const float share = (births - static_cast<float>(left - 1) - owed) / count;
        Bear(firstAge + (lastAge - firstAge) * std::min(share, 1.f), step);
    }
    // Births that were skipped or refused for lack of room are paid off too, so they aren't made
    // up for later.
    owed += count - births;
}

// None when there is no room, or when it would be dead by now.
Particle* ParticleSystem::Bear(float age, const Step& step)
{
    const float share = Duration > 0 ? _time / Duration : 0;
    const float lifetime = StartLifetime.At(share, Luck()) * LifetimeMultiplier;
    if (LiveCount() >= Capacity() || !(IsHeld || age < lifetime))
        return nullptr;

    // by the golden section each falls into the widest gap: chance alone would leave holes in a ring of ten
    _along = std::fmod(_along + 0.618034f, 1.f);
    const auto place = PickBirthPlace(*this, _along, _random);
    const auto velocity = place.Direction * StartSpeed.At(share, Luck());
    auto& particle = _particles.emplace_back(Particle{
        .Position = IsInWorld ? step.PlaceAt(age) + Carried(step.ToWorld, place.Position) : place.Position,
        .Velocity = IsInWorld ? Carried(step.ToWorld, velocity) : velocity,
        .Size = StartSize.At(share, Luck()) * SizePerAxis * SizeMultiplier,
        .Tint = StartColor.At(share, Luck()),
        .Rotation = StartRotation.At(share, Luck()),
        .Lifetime = lifetime,
        .Luck = Luck(),
    });
    Move(particle, age, step);
    // Good only until the list of particles next changes, which may move its elements.
    return &particle;
}

void ParticleSystem::Move(Particle& particle, float seconds, const Step& step) const
{
    const float before = particle.Share();
    particle.Age += seconds;
    // Curves are read at the middle of the step: one from share 0.2 to 0.4 takes their values at
    // 0.3.
    auto now = [&, share = (before + particle.Share()) / 2](const ParticleNumber& number) {
        return number.At(share, particle.Luck);
    };

    // solved exactly, so that a long step ends where many short ones do
    const auto pull = step.Up * -Gravity;
    Vector3 way;
    // The other branch divides by the drag, so one close to 0 counts as none.
    if (Drag > 0.01f)
    {
        const float lost = -std::expm1(-Drag * seconds);
        // The velocity at which drag and pull balance. The difference from it fades exponentially:
        // a drag of 1 loses about 63% of it in one second.
        const auto last = pull / Drag;
        way = last * seconds + (particle.Velocity - last) * (lost / Drag);
        particle.Velocity += (last - particle.Velocity) * lost;
    }
    else
    {
        way = (particle.Velocity + pull * (seconds / 2)) * seconds;
        particle.Velocity += pull * seconds;
    }

    const Vector3 along(now(VelocityOverLife[0]), now(VelocityOverLife[1]), now(VelocityOverLife[2]));
    // Drift stays out of Velocity, as it is read anew in each step and would otherwise add up.
    const auto drift = (IsInWorld ? Carried(step.ToWorld, along) : along) + step.Up * now(Rise);
    particle.Position += (way + drift * seconds) * VelocityMultiplier;
    particle.Motion = (particle.Velocity + drift) * VelocityMultiplier;
    particle.Rotation += now(Spin) * seconds;

    const float orbit = now(Orbit);
    if (orbit == 0)
        return;
    const auto axis = IsInWorld ? GetTransform().Forward() : Vector3(0, 0, 1);
    const auto middle = IsInWorld ? step.To : Vector3(0);
    const auto turn = FromAxis(orbit * seconds, axis);
    particle.Position = middle + turn * (particle.Position - middle);
    // The velocity turns along, so that it keeps its angle to the line from the middle.
    particle.Velocity = turn * particle.Velocity;
    // Circling adds the angular speed in radians times the distance from the axis: 90 degrees a
    // second at a distance of 2 is about 3.14.
    particle.Motion += glm::cross(axis, particle.Position - middle) * glm::radians(orbit);
}

int ParticleSystem::TakeThoseInTrigger()
{
    auto* trigger = Trigger.Get();
    if (!trigger)
        return 0;
    // Only removes and counts. AdvanceAll raises the event once it no longer walks the list.
    return static_cast<int>(std::erase_if(_particles, [&](const Particle& particle) {
        const auto place = IsInWorld ? particle.Position : GetTransform().PointToWorld(particle.Position);
        return IsInside(trigger->PointInRect(place), trigger->LocalRect());
    }));
}

void ParticleSystem::AdvanceAll()
{
    // listeners may switch and destroy systems, so they are told afterwards
    static std::vector<std::pair<Ref<ParticleSystem>, int>> arrivals;
    // The list is kept between calls, so a listener must not call AdvanceAll, which would clear it
    // in the middle of the loop below.
    arrivals.clear();
    for (auto* system : Enabled())
    {
        const double seconds = system->UsesRealTime ? Clock::UnscaledDelta() : Clock::Delta();
        system->Advance(static_cast<float>(seconds) * system->SimulationSpeed);
        if (const int count = system->TakeThoseInTrigger())
            arrivals.emplace_back(system, count);
    }
    for (auto& [system, count] : arrivals)
        if (system)
            Guard(system.Get(), [&] { system->Entered.Raise(count); });
}

void InstallParticleStep() { SetStepWork(StepKind::ParticlesEnd, &ParticleSystem::AdvanceAll); }

}
