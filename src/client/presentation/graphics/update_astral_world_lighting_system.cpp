#include "client/presentation/graphics/update_astral_world_lighting_system.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/presentation/actors/scene_proxies.h"
#include "config/scenarios/astral_world_config.h"
#include "engine/render/light.h"

namespace Mechanic::Battle::Impl::Client::System::AstralWorld
{

using namespace Shared::Component::Stats;
using Shared::Component::Snapshot::TagMainPlayer;

void UpdateAstralWorldLightingSystem::OnCreate() { RequireSingleton<LightProxy>(); }

void UpdateAstralWorldLightingSystem::ProfiledUpdate()
{
    ReadWhereabouts();
    if (_player == Whereabouts::Unknown)
        return;

    float share = _player == Whereabouts::Astral ? 0 : 1;
    if (_player == Whereabouts::Leaving && (_timer += Time().Delta) < _config.LightBlendDuration)
        share = _timer / _config.LightBlendDuration;

    auto& real = EntityManager().GetSingleton<LightProxy>();
    auto mixed = [&](float astral, float usual) { return std::lerp(astral, usual, share); };
    const auto from = _config.LightColor, to = real.Color;
    real.Light->Color = {mixed(from.R, to.R), mixed(from.G, to.G), mixed(from.B, to.B), mixed(from.A, to.A)};
    real.Light->Intensity = mixed(_config.LightIntensity, real.ColorIntensity);
}

void UpdateAstralWorldLightingSystem::ReadWhereabouts()
{
    auto& entities = EntityManager();
    if (!entities.HasSingleton<TagMainPlayer>())
        return;

    const Entity player = entities.SingletonEntity<TagMainPlayer>();
    if (entities.Has<InRealWorld>(player))
        _player = Whereabouts::Real;
    else if (entities.Has<ExitingAstralWorld>(player))
        _player = Whereabouts::Leaving;
    else if (entities.Has<InAstralWorld>(player))
        _player = Whereabouts::Astral;
}

}
