/*
 * Fits particle effects to the size of what they show: a circle, a rectangle, a ring segment or a
 * projectile. When created, a scaler puts itself into its parent's FeedbackView and records its
 * particle systems as authored. UpdateState then takes a size, drops one of another kind or one
 * equal to the last, and passes the rest to the Fit of the concrete class. Fit divides the size by
 * the default one and applies the ratio to the recorded values, so the result depends on the
 * newest size alone and not on those before it.
 */
#pragma once

#include "battle/foundation/components/shape_components.h"
#include "engine/particles/particle_system.h"
#include "engine/render/shader_values.h"
#include "engine/scene/rotation.h"
#include "engine/scene/scene_behaviour.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace Lib::Engine
{

class TypeTable;

namespace ECS
{
class EntityManager;
}

}

// An effect is authored at one size. A scaler, on a direct child of its view, tells that size and how each particle
// system follows another one.
namespace App::Client::Battle::Views
{

using namespace Mechanic::Battle::Impl::Shared::Component::ScalerData;

// Hides the kind of size, so a view can hold a scaler of any kind and pass it whatever size it
// has.
class IVfxScaler
{
public:
    // the size of its kind, if the server's data has one
    virtual void CopyRequiredComponent(Lib::Engine::ECS::EntityManager& entities, Lib::Engine::ECS::Entity data,
                                       Lib::Engine::ECS::Entity view) const = 0;

    // Does nothing for a size of another kind, or for the same as last time.
    virtual void UpdateState(const IVfxScalerData& scalerData) = 0;

protected:
    // Protected and not virtual: nobody can delete a scaler through this interface. It lives and
    // ends as a scene behaviour.
    ~IVfxScaler() = default;
};

// False if the server's data has a size that is negative or no number.
bool HasSoundSize(Lib::Engine::ECS::EntityManager& entities, Lib::Engine::ECS::Entity data);

// A particle system as it was when its scaler woke.
struct AuthoredParticles
{
    // Null in a record made by the default constructor. ScaleNode and ScaleBursts write through
    // it, so they need a record made from a particle system.
    Lib::Engine::Ref<Lib::Engine::ParticleSystem> System;
    float Radius = 0;
    float Arc = 0;
    float YOffset = 0;
    Lib::Engine::Vector3 Scale{1};
    Lib::Engine::Quaternion Rotation{1, 0, 0, 0};
    std::vector<Lib::Engine::ParticleBurst> Bursts;

    AuthoredParticles() = default;
    explicit AuthoredParticles(Lib::Engine::ParticleSystem& system);

    // The flags stand for x, y and z; a flagged axis is set back to its authored scale, not left
    // at its present one.
    void ScaleNode(float factor, std::array<bool, 3> dontScale = {}) const;

    // Bursts that were added since are left alone.
    void ScaleBursts(float multiplier) const;
};

// Holds what the kinds share: finding the view, copying the component and filtering sizes. A
// concrete class adds only which systems to record and how to fit them.
template <class TData>
class AVfxScaler : public Lib::Engine::SceneBehaviour, public IVfxScaler
{
public:
    void CopyRequiredComponent(Lib::Engine::ECS::EntityManager& entities, Lib::Engine::ECS::Entity data,
                               Lib::Engine::ECS::Entity view) const final;
    void UpdateState(const IVfxScalerData& scalerData) final;

private:
    void OnCreated() final;

    // Called once, from OnCreated, before the scaler has fitted anything.
    virtual void RecordDefaults() = 0;
    // Must compute from the records or set values outright; multiplying a live value would build
    // up from one size to the next.
    virtual void Fit(const TData& size) = 0;

    // Empty until the first size comes, so that one is fitted even if it equals the default size.
    std::optional<TData> _applied;
};

class CircleVfxScaler final : public AVfxScaler<CircleVfxScalerData>
{
public:
    struct Settings
    {
        enum class ScaleMode
        {
            // Scales the node and leaves radius and bursts alone.
            Transform,
            Shape, // bursts follow the area
        };
        enum class ScaleParam
        {
            RadiusStart,
            RadiusEnd,
        };

        Lib::Engine::Ref<Lib::Engine::ParticleSystem> ParticleSystem;
        std::array<bool, 3> DontScale{};
        ScaleMode Mode = ScaleMode::Transform;
        ScaleParam Param = ScaleParam::RadiusStart;
        // The lifetime follows the duration, not the radius: a default of 2 and a size of 3 give
        // 1.5.
        bool ScaleLifeTime = false;
        AuthoredParticles Default;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    // Fit divides by all three, so a zero among them would give no usable factor.
    bool HasDefaultSize() const { return _defaultStartRadius > 0 && _defaultEndRadius > 0 && _defaultDuration > 0; }

    static void Describe(Lib::Engine::TypeBuilder<CircleVfxScaler>& type);

private:
    void RecordDefaults() override;
    void Fit(const CircleVfxScalerData& size) override;

    float _defaultStartRadius = 1;
    float _defaultEndRadius = 1;
    float _defaultDuration = 1;
    std::vector<Settings> _particleSystemsSettings;
};

class RectVfxScaler final : public AVfxScaler<RectVfxScalerData>
{
public:
    struct Settings
    {
        enum class ScaleMode
        {
            // The particle's size takes the width as x and the height as y.
            SingleParticleChangeStartSize,
            // In this mode and the next, the height sets the edge and the bursts. Here the width
            // goes into the particles' size, in the next into their velocity.
            ChangeEdgeLengthKeepingParticleDensityScalingSize,
            ChangeEdgeLengthKeepingParticleDensityIncreasingVelocity,
        };

        Lib::Engine::Ref<Lib::Engine::ParticleSystem> ParticleSystem;
        ScaleMode Mode = ScaleMode::SingleParticleChangeStartSize;
        AuthoredParticles Default;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    // Both are divisors in Fit.
    bool HasDefaultSize() const { return _defaultWidth > 0 && _defaultHeight > 0; }

    static void Describe(Lib::Engine::TypeBuilder<RectVfxScaler>& type);

private:
    void RecordDefaults() override;
    void Fit(const RectVfxScalerData& size) override;

    float _defaultWidth = 1;
    float _defaultHeight = 1;
    std::vector<Settings> _particleSystemsSettings;
};

class RingSegmentVfxScaler final : public AVfxScaler<RingSegmentVfxScalerData>
{
public:
    struct Settings
    {
        enum class ScaleParam
        {
            RadiusMax,
            RadiusMin,
        };
        // Area follows the sector, so arc and radius both count; Arc follows the change of angle
        // alone; Keep doesn't touch the bursts.
        enum class EmissionCountChangeMode
        {
            Keep = 0,
            Area = 10,
            Arc = 20,
        };
        // The order is the reverse of the circle's ScaleMode: zero means Shape here and Transform
        // there.
        enum class ScaleMode
        {
            Shape,
            Transform,
        };

        Lib::Engine::Ref<Lib::Engine::ParticleSystem> ParticleSystem;
        ScaleParam Param = ScaleParam::RadiusMax;
        EmissionCountChangeMode EmissionCountChange = EmissionCountChangeMode::Keep;
        ScaleMode Scale = ScaleMode::Shape;
        std::array<bool, 3> DontScale{};
        // Takes the size's angle as the arc itself instead of widening the authored arc. With a
        // default angle of 360, an authored arc of 180 and a size of 90, the arc is 90 with this
        // set and 45 without.
        bool IgnoreDefaultAngle = false;
        // Uses the radius chosen by Param, so a RadiusMin entry lives longer as the inner radius
        // grows.
        bool ChangeLifeTimeWithRadius = false;
        AuthoredParticles Default;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    // for systems whose shader draws the arc
    struct MaterialSettings
    {
        Lib::Engine::Ref<Lib::Engine::ParticleSystem> ParticleSystem;
        // Must name a float of the shared material, since the authored angle is read from there.
        std::string AnglePropertyName = "_Angle";
        AuthoredParticles Default;

        static void Describe(Lib::Engine::TypeBuilder<MaterialSettings>& type);
    };

    // The inner radius must be above zero too, as entries with RadiusMin divide by it.
    bool HasDefaultSize() const { return _defaultRadiusMin > 0 && _defaultRadiusMax > 0 && _defaultAngle > 0; }

    static void Describe(Lib::Engine::TypeBuilder<RingSegmentVfxScaler>& type);

private:
    void RecordDefaults() override;
    void Fit(const RingSegmentVfxScalerData& size) override;
    // Fits one entry; the order inside matters, because the bursts may depend on the new arc and
    // radius.
    void FitEmitter(const Settings& settings, const RingSegmentVfxScalerData& size) const;

    float _defaultRadiusMin = 1;
    float _defaultRadiusMax = 1;
    float _defaultAngle = 360;
    std::vector<Settings> _particleSystemsSettings;
    std::vector<MaterialSettings> _materialSettings;
    Lib::Engine::PropertyBlock _block; // kept for its memory
};

class ProjectileVfxScaler final : public AVfxScaler<ProjectileVfxScalerData>
{
public:
    struct Settings
    {
        Lib::Engine::Ref<Lib::Engine::ParticleSystem> ParticleSystem;
        std::array<bool, 3> DontScale{};
        bool ChangeLifeTimeWithRadius = false;
        AuthoredParticles Default;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    // The only divisor in this Fit.
    bool HasDefaultSize() const { return _defaultRadius > 0; }

    static void Describe(Lib::Engine::TypeBuilder<ProjectileVfxScaler>& type);

private:
    void RecordDefaults() override;
    void Fit(const ProjectileVfxScalerData& size) override;

    float _defaultRadius = 1;
    std::vector<Settings> _particleSystemsSettings;
};

// An enum can't have a static Describe as the settings do, so these are free functions in the same
// namespace.
void Describe(Lib::Engine::EnumBuilder<CircleVfxScaler::Settings::ScaleMode>& values);
void Describe(Lib::Engine::EnumBuilder<CircleVfxScaler::Settings::ScaleParam>& values);
void Describe(Lib::Engine::EnumBuilder<RectVfxScaler::Settings::ScaleMode>& values);
void Describe(Lib::Engine::EnumBuilder<RingSegmentVfxScaler::Settings::ScaleParam>& values);
void Describe(Lib::Engine::EnumBuilder<RingSegmentVfxScaler::Settings::EmissionCountChangeMode>& values);
void Describe(Lib::Engine::EnumBuilder<RingSegmentVfxScaler::Settings::ScaleMode>& values);

void RegisterVfxScalerTypes(Lib::Engine::TypeTable& types);

}
