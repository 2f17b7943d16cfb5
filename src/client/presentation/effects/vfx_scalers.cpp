/*
 * Lists, for the engine's type descriptions, the fields and enum values by which the four kinds of
 * scaler are set up. Each scaler names SceneBehaviour as its base and passes over the AVfxScaler
 * template between them, which has no described fields. What the lists leave out is run-time
 * state: the Default record of an entry, the last applied size and the ring's property block.
 * RegisterVfxScalerTypes adds the scalers themselves to the type table.
 */
#include "client/presentation/effects/vfx_scalers.h"

#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"

namespace App::Client::Battle::Views
{

using Lib::Engine::EnumBuilder;
using Lib::Engine::TypeBuilder;

void CircleVfxScaler::Describe(TypeBuilder<CircleVfxScaler>& type)
{
    type.Define<SceneBehaviour>({FIELD(_defaultStartRadius), FIELD(_defaultEndRadius), FIELD(_defaultDuration),
                                 FIELD(_particleSystemsSettings)});
}

// The particle system is required because Fit uses it without asking. Default is not listed:
// RecordDefaults fills it from the particle system when the scaler is created.
void CircleVfxScaler::Settings::Describe(TypeBuilder<Settings>& type)
{
    type.Define(
        {FIELD(ParticleSystem, .Required = true), FIELD(DontScale), FIELD(Mode), FIELD(Param), FIELD(ScaleLifeTime)});
}

void Describe(EnumBuilder<CircleVfxScaler::Settings::ScaleMode>& values)
{
    values.Define({VALUE(Transform), VALUE(Shape)});
}

void Describe(EnumBuilder<CircleVfxScaler::Settings::ScaleParam>& values)
{
    values.Define({VALUE(RadiusStart), VALUE(RadiusEnd)});
}

void RectVfxScaler::Describe(TypeBuilder<RectVfxScaler>& type)
{
    type.Define<SceneBehaviour>({FIELD(_defaultWidth), FIELD(_defaultHeight), FIELD(_particleSystemsSettings)});
}

void RectVfxScaler::Settings::Describe(TypeBuilder<Settings>& type)
{
    type.Define({FIELD(ParticleSystem, .Required = true), FIELD(Mode)});
}

void Describe(EnumBuilder<RectVfxScaler::Settings::ScaleMode>& values)
{
    values.Define({VALUE(SingleParticleChangeStartSize), VALUE(ChangeEdgeLengthKeepingParticleDensityScalingSize),
                   VALUE(ChangeEdgeLengthKeepingParticleDensityIncreasingVelocity)});
}

void RingSegmentVfxScaler::Describe(TypeBuilder<RingSegmentVfxScaler>& type)
{
    type.Define<SceneBehaviour>({FIELD(_defaultRadiusMin), FIELD(_defaultRadiusMax), FIELD(_defaultAngle),
                                 FIELD(_particleSystemsSettings), FIELD(_materialSettings)});
}

// Here the particle system may be missing, unlike in the other settings: both Record and Fit skip
// such an entry.
void RingSegmentVfxScaler::Settings::Describe(TypeBuilder<Settings>& type)
{
    type.Define({FIELD(ParticleSystem), FIELD(Param), FIELD(EmissionCountChange), FIELD(Scale), FIELD(DontScale),
                 FIELD(IgnoreDefaultAngle), FIELD(ChangeLifeTimeWithRadius)});
}

// Required again, since the loop over materials goes straight from the particle system to its
// node's renderer.
void RingSegmentVfxScaler::MaterialSettings::Describe(TypeBuilder<MaterialSettings>& type)
{
    type.Define({FIELD(ParticleSystem, .Required = true), FIELD(AnglePropertyName)});
}

void Describe(EnumBuilder<RingSegmentVfxScaler::Settings::ScaleParam>& values)
{
    values.Define({VALUE(RadiusMax), VALUE(RadiusMin)});
}

// Goes by the names; the header gives these values the numbers 0, 10 and 20, so position in this
// list and number differ.
void Describe(EnumBuilder<RingSegmentVfxScaler::Settings::EmissionCountChangeMode>& values)
{
    values.Define({VALUE(Keep), VALUE(Area), VALUE(Arc)});
}

void Describe(EnumBuilder<RingSegmentVfxScaler::Settings::ScaleMode>& values)
{
    values.Define({VALUE(Shape), VALUE(Transform)});
}

void ProjectileVfxScaler::Describe(TypeBuilder<ProjectileVfxScaler>& type)
{
    type.Define<SceneBehaviour>({FIELD(_defaultRadius), FIELD(_particleSystemsSettings)});
}

void ProjectileVfxScaler::Settings::Describe(TypeBuilder<Settings>& type)
{
    type.Define({FIELD(ParticleSystem, .Required = true), FIELD(DontScale), FIELD(ChangeLifeTimeWithRadius)});
}

// A new kind of scaler needs a line here besides its Describe.
void RegisterVfxScalerTypes(Lib::Engine::TypeTable& types)
{
    types.Add<CircleVfxScaler>();
    types.Add<RectVfxScaler>();
    types.Add<RingSegmentVfxScaler>();
    types.Add<ProjectileVfxScaler>();
}

}
