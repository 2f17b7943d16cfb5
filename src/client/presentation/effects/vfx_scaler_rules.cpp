// How each kind of scaler fits its particle systems. Every change starts from what was authored.

#include "client/presentation/effects/vfx_scalers.h"

#include "battle/foundation/model/view_templates.h"
#include "engine/ecs/entity_manager.h"
#include "engine/render/renderer.h"
#include "engine/scene/scene_node.h"

#include <algorithm>
#include <cmath>

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

// Each overload lists the numbers of one kind of size, for the check and the comparison below. A
// kind with fewer than three leaves the rest at zero, which passes the check and compares equal.
static std::array<float, 3> Numbers(const CircleVfxScalerData& size)
{
    return {size.StartRadius, size.EndRadius, size.AnimationDuration};
}
static std::array<float, 3> Numbers(const RingSegmentVfxScalerData& size)
{
    return {size.Angle, size.MinRadius, size.MaxRadius};
}
static std::array<float, 3> Numbers(const RectVfxScalerData& size) { return {size.Width, size.Height}; }
static std::array<float, 3> Numbers(const ProjectileVfxScalerData& size) { return {size.Radius}; }

// A kind the entity doesn't have counts as sound, so HasSoundSize can ask for all four without
// knowing which one is there. Infinity fails just as NaN does; zero passes.
template <class TData>
static bool IsSound(const TData* size)
{
    return !size ||
           std::ranges::all_of(Numbers(*size), [](float number) { return std::isfinite(number) && number >= 0; });
}

bool HasSoundSize(ECS::EntityManager& entities, ECS::Entity data)
{
    return IsSound(entities.Find<CircleVfxScalerData>(data)) && IsSound(entities.Find<RectVfxScalerData>(data)) &&
           IsSound(entities.Find<RingSegmentVfxScalerData>(data)) &&
           IsSound(entities.Find<ProjectileVfxScalerData>(data));
}

// Copies what the Fit methods multiply later, so they may overwrite the live values. It has to run
// before the first fit, or fitted values would be taken for authored ones.
AuthoredParticles::AuthoredParticles(ParticleSystem& system)
    : System(&system),
      Radius(system.Radius),
      Arc(system.Arc),
      YOffset(system.ShapePosition.y),
      Scale(system.GetTransform().LocalScale()),
      Rotation(system.GetTransform().LocalRotation()),
      Bursts(system.Bursts)
{}

// Works from the recorded scale, not the present one, so repeated calls don't add up. A scale of
// (2, 2, 2) with factor 1.5 and y in dontScale becomes (3, 2, 3); factor 1 afterwards brings back
// (2, 2, 2).
void AuthoredParticles::ScaleNode(float factor, std::array<bool, 3> dontScale) const
{
    Vector3 scale = Scale;
    for (int axis = 0; axis < 3; axis++)
        if (!dontScale[axis])
            scale[axis] *= factor;
    System->GetTransform().SetLocalScale(scale);
}

void AuthoredParticles::ScaleBursts(float multiplier) const
{
    // The live list may have become shorter or longer since the record was made; only indexes
    // found in both are touched.
    for (std::size_t i = 0; i < std::min(Bursts.size(), System->Bursts.size()); i++)
    {
        auto& count = System->Bursts[i].Count;
        // A curve has no pair of numbers to multiply, so the factor goes into its own multiplier.
        // Otherwise both ends are computed from the record: 10 to 20 with 1.5 becomes 15 to 30.
        if (count.Mode() == ParticleNumberMode::Curve || count.Mode() == ParticleNumberMode::TwoCurves)
            count.CurveMultiplier = multiplier;
        else
            count = {Bursts[i].Count.Low() * multiplier, Bursts[i].Count.High() * multiplier};
    }
}

// Only the direct parent is searched for the view, which then reaches the scaler through its
// Scaler field. The defaults are recorded even if there is no parent or view.
template <class TData>
void AVfxScaler<TData>::OnCreated()
{
    if (auto parent = Node().Parent())
        if (auto view = parent->template FindComponent<Mechanic::Battle::Impl::Shared::Configs::FeedbackView>())
            view->Scaler = this;
    RecordDefaults();
}

// Adds nothing if the data entity has no size of this kind. Add is given a temporary copy, not a
// reference to the component found.
template <class TData>
void AVfxScaler<TData>::CopyRequiredComponent(ECS::EntityManager& entities, ECS::Entity data, ECS::Entity view) const
{
    if (auto* size = entities.Find<TData>(data))
        entities.Add(view, TData(*size));
}

template <class TData>
void AVfxScaler<TData>::UpdateState(const IVfxScalerData& scalerData)
{
    auto* size = std::get_if<TData>(&scalerData);
    // The comparison is exact, so the slightest change fits again. An equal size is passed over
    // even if something else has altered the particle systems in between.
    if (!size || (_applied && Numbers(*_applied) == Numbers(*size)))
        return;
    _applied = *size;
    Fit(*size);
}

// The template's members are defined in this source file, so each kind of size needs its line
// here; without it, other sources couldn't link against them.
template class AVfxScaler<CircleVfxScalerData>;
template class AVfxScaler<RectVfxScalerData>;
template class AVfxScaler<RingSegmentVfxScalerData>;
template class AVfxScaler<ProjectileVfxScalerData>;

template <class TSettings>
static void Record(std::vector<TSettings>& list)
{
    // Entries without a particle system keep an empty record, whose scaling methods must not be
    // called.
    for (auto& settings : list)
        if (settings.ParticleSystem)
            settings.Default = AuthoredParticles(*settings.ParticleSystem);
}

void CircleVfxScaler::RecordDefaults() { Record(_particleSystemsSettings); }

void CircleVfxScaler::Fit(const CircleVfxScalerData& size)
{
    for (auto& settings : _particleSystemsSettings)
    {
        // One entry follows one radius only. With a default end radius of 2 and a size of 3, a
        // RadiusEnd entry gets factor 1.5, whatever the start radius is.
        const float factor = settings.Param == Settings::ScaleParam::RadiusEnd ? size.EndRadius / _defaultEndRadius
                                                                               : size.StartRadius / _defaultStartRadius;
        if (settings.Mode == Settings::ScaleMode::Transform)
            settings.Default.ScaleNode(factor, settings.DontScale);
        else
        {
            // Area grows with the square of the radius, so the bursts do too: twice the radius
            // takes four times the particles to look as dense.
            settings.ParticleSystem->Radius = factor * settings.Default.Radius;
            settings.Default.ScaleBursts(factor * factor);
        }

        if (settings.ScaleLifeTime)
            settings.ParticleSystem->LifetimeMultiplier = size.AnimationDuration / _defaultDuration;
    }
}

void RectVfxScaler::RecordDefaults() { Record(_particleSystemsSettings); }

void RectVfxScaler::Fit(const RectVfxScalerData& size)
{
    const float width = size.Width / _defaultWidth, height = size.Height / _defaultHeight;
    for (auto& settings : _particleSystemsSettings)
    {
        auto& system = *settings.ParticleSystem;
        // A single particle is stretched itself, so its shape and bursts stay as authored.
        if (settings.Mode == Settings::ScaleMode::SingleParticleChangeStartSize)
        {
            system.SizeMultiplier = {width, height, 1};
            continue;
        }

        // The emitting edge runs along the height: its length, its offset and its bursts grow
        // together, which keeps the particles per length. Width is left to the size or the speed
        // of the particles below.
        system.Radius = height * settings.Default.Radius;
        system.ShapePosition.y = height * settings.Default.YOffset;
        settings.Default.ScaleBursts(height);
        if (settings.Mode == Settings::ScaleMode::ChangeEdgeLengthKeepingParticleDensityScalingSize)
            system.SizeMultiplier = Vector3(width);
        else
            system.VelocityMultiplier = width;
    }
}

void RingSegmentVfxScaler::RecordDefaults()
{
    Record(_particleSystemsSettings);
    Record(_materialSettings);
}

void RingSegmentVfxScaler::Fit(const RingSegmentVfxScalerData& size)
{
    for (auto& settings : _particleSystemsSettings)
        if (settings.ParticleSystem)
            FitEmitter(settings, size);

    for (auto& settings : _materialSettings)
    {
        auto& renderer = *settings.ParticleSystem->Node().FindComponent<Renderer>();
        const int angle = ShaderPropertyId(settings.AnglePropertyName);
        // Reads the angle from the shared material, which this method doesn't write, so earlier
        // fits don't add up. With a default angle of 360 and a size of 90, an authored 1 becomes
        // 0.25.
        _block.SetFloat(angle, size.Angle / _defaultAngle * renderer.SharedMaterial()->GetFloat(angle));
        renderer.SetBlock(_block);
        settings.Default.ScaleNode(size.MaxRadius / _defaultRadiusMax);
    }
}

void RingSegmentVfxScaler::FitEmitter(const Settings& settings, const RingSegmentVfxScalerData& size) const
{
    auto& system = *settings.ParticleSystem;
    auto& authored = settings.Default;
    const float widening = size.Angle / _defaultAngle;
    const float factor = settings.Param == Settings::ScaleParam::RadiusMin ? size.MinRadius / _defaultRadiusMin
                                                                           : size.MaxRadius / _defaultRadiusMax;

    // the arc keeps its middle
    system.Arc = settings.IgnoreDefaultAngle ? size.Angle : widening * authored.Arc;
    // Turns by half the difference of the arcs: from 90 to 180 that is (90 - 180) / 2 = -45, so
    // both ends move out by 45.
    system.GetTransform().SetLocalRotation(authored.Rotation * FromAxis((authored.Arc - system.Arc) / 2, {0, 0, 1}));

    if (settings.Scale == Settings::ScaleMode::Transform)
        authored.ScaleNode(factor, settings.DontScale);
    else
        system.Radius = factor * authored.Radius;

    if (settings.ChangeLifeTimeWithRadius)
        system.LifetimeMultiplier = factor;

    // The area is that of the whole sector, without regard to an inner radius, and must come after
    // arc and radius are set. From arc 90 and radius 1 to 180 and 2, the bursts grow 180 * 4 / 90
    // = 8 times. In Transform mode the radius stays as authored, so only the arcs count. An
    // authored area of zero leaves the bursts alone.
    const float authoredArea = authored.Arc * authored.Radius * authored.Radius;
    if (settings.EmissionCountChange == Settings::EmissionCountChangeMode::Arc)
        authored.ScaleBursts(widening);
    else if (settings.EmissionCountChange == Settings::EmissionCountChangeMode::Area && authoredArea > 0)
        authored.ScaleBursts(system.Arc * system.Radius * system.Radius / authoredArea);
}

void ProjectileVfxScaler::RecordDefaults() { Record(_particleSystemsSettings); }

void ProjectileVfxScaler::Fit(const ProjectileVfxScalerData& size)
{
    const float factor = size.Radius / _defaultRadius;
    for (auto& settings : _particleSystemsSettings)
    {
        settings.Default.ScaleNode(factor, settings.DontScale);
        if (settings.ChangeLifeTimeWithRadius)
            settings.ParticleSystem->LifetimeMultiplier = factor;
    }
}

}
