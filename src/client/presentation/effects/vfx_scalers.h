#pragma once

#include "engine/scene/scene_behaviour.h"

#include <array>
#include <string>
#include <vector>

namespace Lib::Engine
{

class ParticleSystem;
class TypeTable;

}

// An effect is authored at one size. A scaler, on a direct child of its view, tells that size and how each particle
// system follows another one.
namespace App::Client::Battle::Views
{

class CircleVfxScaler : public Lib::Engine::SceneBehaviour
{
public:
    struct Settings
    {
        enum class ScaleMode
        {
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
        bool ScaleLifeTime = false;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    static void Describe(Lib::Engine::TypeBuilder<CircleVfxScaler>& type);

private:
    float _defaultStartRadius = 1;
    float _defaultEndRadius = 1;
    float _defaultDuration = 1;
    std::vector<Settings> _particleSystemsSettings;
};

class RectVfxScaler : public Lib::Engine::SceneBehaviour
{
public:
    struct Settings
    {
        enum class ScaleMode
        {
            SingleParticleChangeStartSize,
            ChangeEdgeLengthKeepingParticleDensityScalingSize,
            ChangeEdgeLengthKeepingParticleDensityIncreasingVelocity,
        };

        Lib::Engine::Ref<Lib::Engine::ParticleSystem> ParticleSystem;
        ScaleMode Mode = ScaleMode::SingleParticleChangeStartSize;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    static void Describe(Lib::Engine::TypeBuilder<RectVfxScaler>& type);

private:
    float _defaultWidth = 1;
    float _defaultHeight = 1;
    std::vector<Settings> _particleSystemsSettings;
};

class RingSegmentVfxScaler : public Lib::Engine::SceneBehaviour
{
public:
    struct Settings
    {
        enum class ScaleParam
        {
            RadiusMax,
            RadiusMin,
        };
        enum class EmissionCountChangeMode
        {
            Keep = 0,
            Area = 10,
            Arc = 20,
        };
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
        bool IgnoreDefaultAngle = false;
        bool ChangeLifeTimeWithRadius = false;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    // for systems whose shader draws the arc
    struct MaterialSettings
    {
        Lib::Engine::Ref<Lib::Engine::ParticleSystem> ParticleSystem;
        std::string AnglePropertyName = "_Angle";

        static void Describe(Lib::Engine::TypeBuilder<MaterialSettings>& type);
    };

    static void Describe(Lib::Engine::TypeBuilder<RingSegmentVfxScaler>& type);

private:
    float _defaultRadiusMin = 1;
    float _defaultRadiusMax = 1;
    float _defaultAngle = 360;
    std::vector<Settings> _particleSystemsSettings;
    std::vector<MaterialSettings> _materialSettings;
};

class ProjectileVfxScaler : public Lib::Engine::SceneBehaviour
{
public:
    struct Settings
    {
        Lib::Engine::Ref<Lib::Engine::ParticleSystem> ParticleSystem;
        std::array<bool, 3> DontScale{};
        bool ChangeLifeTimeWithRadius = false;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    static void Describe(Lib::Engine::TypeBuilder<ProjectileVfxScaler>& type);

private:
    float _defaultRadius = 1;
    std::vector<Settings> _particleSystemsSettings;
};

void Describe(Lib::Engine::EnumBuilder<CircleVfxScaler::Settings::ScaleMode>& values);
void Describe(Lib::Engine::EnumBuilder<CircleVfxScaler::Settings::ScaleParam>& values);
void Describe(Lib::Engine::EnumBuilder<RectVfxScaler::Settings::ScaleMode>& values);
void Describe(Lib::Engine::EnumBuilder<RingSegmentVfxScaler::Settings::ScaleParam>& values);
void Describe(Lib::Engine::EnumBuilder<RingSegmentVfxScaler::Settings::EmissionCountChangeMode>& values);
void Describe(Lib::Engine::EnumBuilder<RingSegmentVfxScaler::Settings::ScaleMode>& values);

void RegisterVfxScalerTypes(Lib::Engine::TypeTable& types);

}
