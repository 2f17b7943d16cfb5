#pragma once

#include "engine/base/event_list.h"
#include "engine/base/random.h"
#include "engine/particles/particle_values.h"
#include "engine/scene/component.h"

#include <array>
#include <span>
#include <vector>

namespace Lib::Engine
{

class RectTransform;
class Sprite;

// Where particles are born, in the node's space, and which way their speed leads.
enum class ParticleShape
{
    Point,  // to all sides
    Ball,   // outwards
    Cone,   // in a circle; along +z, leaning outwards by up to the spread
    Box,    // along +z
    Circle, // in the x-y plane, with its arc from +x towards +y; outwards
    Edge,   // along y, one radius each way; along +x
};

enum class ParticleFacing
{
    Camera,
    Flat,      // in the node's x-y plane
    Level,     // in the plane of the ground; its rotation is a heading
    Stretched, // towards the camera, with its top where it flies
    Mesh,      // the renderer's, turning about the node's z
    Tumbling,  // the same, about an axis of its own
};

void Describe(EnumBuilder<ParticleShape>& values);
void Describe(EnumBuilder<ParticleFacing>& values);

struct ParticleBurst
{
    float Time = 0;
    ParticleNumber Count;

    static void Describe(TypeBuilder<ParticleBurst>& type);
};

// In the world if its system is, else in the node's space.
struct Particle
{
    Vector3 Position{0};
    Vector3 Velocity{0}; // from its birth, gravity and drag
    Vector3 Motion{0};   // the same with all that its age adds
    Vector3 Size{1};
    Color Tint;
    float Rotation = 0;
    float Age = 0;
    float Lifetime = 1;
    float Luck = 0;

    // of its life, from 0 to 1
    float Share() const { return Age < Lifetime ? Age / Lifetime : 1; }
};

// Emits and moves particles; a ParticleRenderer or CanvasParticles on its node draws them. docs/art.md has examples.
//
// - It steps late in each frame while it is on, whether seen or not. Going off clears it.
// - The first step after Play takes no time: it shows the bursts at 0, wherever the node has been put by then.
// - Births are spread over the time and the way of a step, so the frame rate doesn't show.
// - The node's scale scales places, speeds and sizes. Angles are degrees.
// - Its random numbers are its own. After its first Play it allocates nothing.
class ParticleSystem : public Component
{
public:
    static constexpr int MostEver = 10'000;

    float Duration = 1;
    bool Loops = false;
    float Delay = 0;
    bool PlaysWhenEnabled = true;
    bool StartsFull = false; // as if it had run for one duration
    int MostParticles = 60;
    bool IsInWorld = false; // particles stay behind when the node moves
    float SimulationSpeed = 1;
    bool UsesRealTime = false;

    // Particles don't die of age, but at once when the emission goes off or is stopped.
    bool IsHeld = false;

    // At birth; curves run over the duration.
    ParticleNumber StartLifetime = 1;
    ParticleNumber StartSpeed = 0;
    ParticleNumber StartSize = 1;
    Vector3 SizePerAxis{1};
    ParticleNumber StartRotation = 0;
    ParticleColor StartColor;
    float Gravity = 0; // downwards in the world

    bool IsEmissionOn = true;
    ParticleNumber PerSecond = 0;
    float PerUnitMoved = 0;
    std::vector<ParticleBurst> Bursts;

    ParticleShape Shape = ParticleShape::Point;
    float Radius = 1;
    float Thickness = 1; // the share of the radius, from the rim inwards
    float Arc = 360;
    float Spread = 25;
    Vector3 BoxSize{1};
    Vector3 ShapePosition{0};

    // Curves run over a particle's life. Colour and size are factors, the others are per second.
    ParticleColor ColorOverLife;
    ParticleNumber SizeOverLife = 1;
    ParticleNumber Spin = 0;
    float Drag = 0;
    std::array<ParticleNumber, 3> VelocityOverLife; // along the node's axes
    ParticleNumber Rise = 0;                        // upwards in the world
    ParticleNumber Orbit = 0;                       // about the node's z

    // Factors on what is authored.
    float LifetimeMultiplier = 1;
    Vector3 SizeMultiplier{1};
    float VelocityMultiplier = 1;

    ParticleFacing Facing = ParticleFacing::Camera;
    Ref<Sprite> Picture;   // in the world, a part of the material's texture; none is all of it
    Vector2 Pivot{0};      // the point of the picture that lies at the particle, in sizes from its middle
    float Stretch = 0.05f; // seconds of its way that a stretched one grows by
    float Glow = 0;        // from 0, which covers what is behind it, to 1, which only adds light
    float Nearer = 0;      // drawn as if so much nearer to the camera: before bodies, and before other systems

    // Entered tells how many have come into this rectangle in a step. They end there.
    Ref<RectTransform> Trigger;
    EventList<int> Entered;

    ParticleSystem();
    ~ParticleSystem() override;

    // Begins anew, unless it is emitting or off. Living particles stay.
    void Play(bool withChildren = true);
    void Stop(bool withChildren = true, bool clears = false);

    // emitting, or its particles are playing out
    bool IsPlaying() const { return _isEmitting || !_particles.empty(); }

    // One particle, at a place in the world.
    void Emit(const Vector3& position, float rotation);

    int LiveCount() const { return static_cast<int>(_particles.size()); }
    std::span<const Particle> Particles() const { return _particles; }
    int Capacity() const;
    bool DrawsMesh() const { return Facing == ParticleFacing::Mesh || Facing == ParticleFacing::Tumbling; }

    // What a frame does, for seconds of its own time.
    void Advance(float seconds);

    // Steps all that are on.
    static void AdvanceAll();

    static void Describe(TypeBuilder<ParticleSystem>& type);

private:
    // The time and the way of one step. What happened `age` seconds before its end, happened at PlaceAt(age).
    struct Step
    {
        float Seconds;
        Vector3 From;
        Vector3 To;
        Matrix4 ToWorld;
        Vector3 Up; // one unit of the node's, in the particles' space

        Vector3 PlaceAt(float age) const;
    };

    void OnSwitched(bool isOn) override;
    void PlayWithChildren() { Play(); }
    void StopWithChildren() { Stop(); }
    void LeaveList();

    Step StepOf(float seconds) const;
    void Run(float seconds);
    void RunEmission(const Step& step);
    void EmitBetween(float from, float to, float ageAtEnd, const Step& step);
    void EmitEvenly(float count, float& owed, float firstAge, float lastAge, const Step& step);
    Particle* Bear(float age, const Step& step);
    void Move(Particle& particle, float seconds, const Step& step) const;
    int TakeThoseInTrigger();
    float Luck() { return static_cast<float>(_random.NextDouble()); }

    std::vector<Particle> _particles;
    RandomState _random;
    float _along = 0; // of the last birth, on the arc or edge
    bool _isEmitting = false;
    bool _isAtStart = false;
    bool _hasBurstAtZero = false; // in this round
    float _time = 0;              // in this round; below 0 during the delay
    float _owedByTime = 0;
    float _owedByWay = 0;
    Vector3 _lastPlace{0};
    int _placeInList = -1;
};

// Called once at start-up.
void InstallParticleStep();

}
