/*
 * Declares the system that links the teammates' state to the bushes' shader, with its place in the
 * frame and what it keeps between updates.
 */
#pragma once

#include "client/battle/world/client_system_groups.h"
#include "engine/base/vectors.h"
#include "engine_support/profiling/profiled_component_system.h"

#include <array>

namespace Mechanic::Battle::Impl::Client::System::Teams
{
class UpdateTeammateSystem;
}

namespace App::Client::Battle::Graphics::Bushes
{

// Tells the bushes' shader where members of the squad hide, so that the leaves part there.
class BushesGraphicsSystem final : public App::Client::Battle::Graphics::Profiling::ProfiledComponentSystem
{
public:
    // Also the length of the array that is handed to the shader.
    static constexpr int MAX_PLAYERS_BENDING_BUSHES = 3;
    using Teammates = Mechanic::Battle::Impl::Client::System::Teams::UpdateTeammateSystem;

    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        // Positions are read after the transform systems have run, so the leaves don't lag behind
        // the players.
        runs.In<Lib::Engine::ECS::PresentationSystemGroup>()
            .After<Mechanic::Battle::Impl::Client::System::TransformSystemGroup>();
    }

    explicit BushesGraphicsSystem(const Teammates& teammates) : _teammates(teammates) {}

protected:
    void OnCreate() override;
    std::string_view Tag() const override { return "BushesGraphicsSystem"; }
    void ProfiledUpdate() override;
    // Global shader values outlive this system. Without the 0, the last places would go on
    // counting as occupied.
    void OnDestroy() override { Show(0); }

private:
    void Show(int count) const;

    // Not owned: the teammate system has to outlive this one.
    const Teammates& _teammates;
    float _visibleRadius = 0; // round the camera's target
    float _bendRadius = 0;
    std::array<Lib::Engine::Vector4, MAX_PLAYERS_BENDING_BUSHES> _playersPositions{};
};

}
