#pragma once

#include "client/battle/world/client_system_groups.h"
#include "engine_support/profiling/profiled_component_system.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{
class AstralWorldConfig;
}

namespace Mechanic::Battle::Impl::Client::System::AstralWorld
{

// The sun is the astral world's while the player is there, and turns into the real one as he leaves.
class UpdateAstralWorldLightingSystem final : public App::Client::Battle::Graphics::Profiling::ProfiledComponentSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.After<SynchronizationSystemGroup>(); }

    explicit UpdateAstralWorldLightingSystem(const Shared::Configs::AstralWorldConfig& config) : _config(config) {}

protected:
    void OnCreate() override;
    std::string_view Tag() const override { return "UpdateAstralWorldLightingSystem"; }
    void ProfiledUpdate() override;

private:
    enum class Whereabouts
    {
        Unknown,
        Astral,
        Leaving,
        Real
    };

    void ReadWhereabouts();

    const Shared::Configs::AstralWorldConfig& _config;
    Whereabouts _player = Whereabouts::Unknown; // also holds in frames without news
    float _timer = 0;                           // he leaves once in a match
};

}
