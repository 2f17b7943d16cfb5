/*
 * Tells the engine's type table which particle types there are and how their fields are named in
 * JSON. RegisterParticleTypes adds the types, and the Describe functions supply the content:
 * values for the enums, fields for the structs, and for the system its operations too. The names
 * given here are what data files depend on, so they can stay while the members are renamed.
 */
#include "engine/particles/register_types.h"

#include "engine/assets/content_checks.h"
#include "engine/assets/value_reader.h"
#include "engine/describe/type_builder.h"
#include "engine/particles/particle_checks.h"
#include "engine/particles/particle_renderer.h"
#include "engine/particles/particle_system.h"
#include "engine/render/sprite.h"

namespace Lib::Engine
{

void RegisterParticleTypes(TypeTable& types)
{
    types.Add<ParticleKey<float>>();
    types.Add<ParticleKey<Color>>();
    types.Add<ParticleSystem>();
    types.Add<ParticleRenderer>();

    // Content checks are registered along with the types, so whoever registers the types gets the
    // check as well.
    ContentChecks::Add("particles", CheckParticles);
}

// Lists all six shapes of the enum; a new one has to be added here too.
void Describe(EnumBuilder<ParticleShape>& values)
{
    values.Define({VALUE(Point), VALUE(Ball), VALUE(Cone), VALUE(Box), VALUE(Circle), VALUE(Edge)});
}

void Describe(EnumBuilder<ParticleFacing>& values)
{
    values.Define({VALUE(Camera), VALUE(Flat), VALUE(Level), VALUE(Stretched), VALUE(Mesh), VALUE(Tumbling)});
}

void ParticleBurst::Describe(TypeBuilder<ParticleBurst>& type)
{
    type.Define({FIELD(Time), FIELD(Count)});
    // A side effect of describing: the list form is allowed from the moment this has run, not
    // before.
    ValueReader::AllowListForm(*TypePointer<ParticleBurst>);
}

void ParticleSystem::Describe(TypeBuilder<ParticleSystem>& type)
{
    // The JSON keys often differ from the members: StartLifetime is "life", ShapePosition is "at"
    // and MostParticles is "most". Trigger, Entered and the private state of a running system
    // aren't listed.
    type.Define<Component>({
        FIELD(Duration, .Json = "duration"),
        FIELD(Loops, .Json = "loop"),
        FIELD(Delay, .Json = "delay"),
        FIELD(PlaysWhenEnabled, .Json = "playWhenEnabled"),
        FIELD(StartsFull, .Json = "startFull"),
        FIELD(MostParticles, .Json = "most"),
        FIELD(IsInWorld, .Json = "world"),
        FIELD(SimulationSpeed, .Json = "simulationSpeed"),
        FIELD(UsesRealTime, .Json = "realTime"),
        FIELD(IsHeld, .Json = "held"),

        FIELD(StartLifetime, .Json = "life"),
        FIELD(StartSpeed, .Json = "speed"),
        FIELD(StartSize, .Json = "size"),
        FIELD(SizePerAxis, .Json = "axes"),
        FIELD(StartRotation, .Json = "turn"),
        FIELD(StartColor, .Json = "color"),
        FIELD(Gravity, .Json = "gravity"),

        FIELD(IsEmissionOn, .Json = "emission"),
        FIELD(PerSecond, .Json = "perSecond"),
        FIELD(PerUnitMoved, .Json = "perUnit"),
        FIELD(Bursts, .Json = "bursts"),

        FIELD(Shape, .Json = "shape"),
        FIELD(Radius, .Json = "radius"),
        FIELD(Thickness, .Json = "thickness"),
        FIELD(Arc, .Json = "arc"),
        FIELD(Spread, .Json = "spread"),
        FIELD(BoxSize, .Json = "box"),
        FIELD(ShapePosition, .Json = "at"),

        FIELD(ColorOverLife, .Json = "fade"),
        FIELD(SizeOverLife, .Json = "grow"),
        FIELD(Spin, .Json = "spin"),
        FIELD(Drag, .Json = "drag"),
        FIELD(VelocityOverLife, .Json = "velocity"),
        FIELD(Rise, .Json = "rise"),
        FIELD(Orbit, .Json = "orbit"),

        FIELD(LifetimeMultiplier, .Json = "lifeMultiplier"),
        FIELD(SizeMultiplier, .Json = "sizeMultiplier"),
        FIELD(VelocityMultiplier, .Json = "velocityMultiplier"),

        FIELD(Facing, .Json = "facing"),
        FIELD(Picture, .Json = "picture"),
        FIELD(Pivot, .Json = "pivot"),
        FIELD(Stretch, .Json = "stretch"),
        FIELD(Glow, .Json = "glow"),
        FIELD(Nearer, .Json = "nearer"),
    });
    // Play and Stop have parameters with defaults, which a pointer to a member function doesn't
    // carry. The wrappers without parameters fill them in: both reach the children, and Stop
    // doesn't clear.
    type.Operations({OperationOf<&ParticleSystem::PlayWithChildren>("Play"),
                     OperationOf<&ParticleSystem::StopWithChildren>("Stop")});
    type.OnePerNode();
}

}
