#pragma once

#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{
class AstralWorldConfig;
}

namespace Mechanic::Battle::Impl::Client::System::AstralWorld
{

// The sun is the astral world's while the player is there, and turns into the real one as he leaves.
class UpdateAstralWorldLightingSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.After<SynchronizationSystemGroup>(); }

    explicit UpdateAstralWorldLightingSystem(const Shared::Configs::AstralWorldConfig& config) : _config(config) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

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
