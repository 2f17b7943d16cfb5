#pragma once

#include "client/battle/world/client_system_groups.h"
#include "engine/base/vectors.h"
#include "engine_support/profiling/profiled_component_system.h"

#include <optional>

// What the battle tells the effects over the whole picture.
//
// The features outlive battles, and a change of quality brings others. So these systems keep the values themselves and
// write them in every frame, also in those without news from the server, into whatever pipeline draws.
namespace Mechanic::Battle::Impl::Client::System
{

// No haze until the server has told of a circle.
class UpdateDeathZoneSystem final : public App::Client::Battle::Graphics::Profiling::ProfiledComponentSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>().Always(); }

protected:
    std::string_view Tag() const override { return "UpdateDeathZoneSystem"; }
    void ProfiledUpdate() override;

private:
    Lib::Engine::Vector2 _centre{0, 0};
    std::optional<float> _radius;
};

// The tint fades in while the health of whom the camera follows is low, and out otherwise.
class UpdateDamagePostEffectSystem final : public App::Client::Battle::Graphics::Profiling::ProfiledComponentSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>().Always(); }

    UpdateDamagePostEffectSystem(float lowHpThreshold, float fadeDuration)
        : _lowHpThreshold(lowHpThreshold),
          _fadeDuration(fadeDuration)
    {}

protected:
    void OnCreate() override;
    std::string_view Tag() const override { return "UpdateDamagePostEffectSystem"; }
    void ProfiledUpdate() override;

private:
    void ReadHealth();

    const float _lowHpThreshold;
    const float _fadeDuration;
    ECS::Query _players;
    bool _isLow = false;
    float _power = 0;
};

}
