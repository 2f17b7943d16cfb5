/*
 * Publishes the places of squad members in bushes as global shader values. OnCreate reads the
 * radii from the config, ProfiledUpdate fills the front of a fixed array, and Show sends the array
 * along with the number of entries in use.
 */
#include "client/presentation/graphics/bushes_graphics_system.h"

#include "battle/foundation/components/view_components.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/battle_rules/visibility_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/render/shader_values.h"
#include "engine/scene/transform.h"

namespace App::Client::Battle::Graphics::Bushes
{

using namespace Lib::Engine;
using Mechanic::Battle::Impl::Client::IdentityProxy;
using Mechanic::Battle::Impl::Client::Component::TagCameraTarget;

static Vector2 OnGround(const Transform& transform) { return {transform.Position().x, transform.Position().z}; }

void BushesGraphicsSystem::OnCreate()
{
    RequireSingleton<TagCameraTarget>();
    auto& config = Mechanic::Battle::Impl::Shared::Configs::GameConfigProvider::Instance().GetGameConfig();
    // Half as much again as the interest radius: 20 would give 30.
    _visibleRadius = config.GeneralConfig.InterestRadius * 1.5f;
    _bendRadius = config.VisibilityConfig->BushesGrassBendRadius();
}

void BushesGraphicsSystem::ProfiledUpdate()
{
    auto* target = EntityManager().Find<IdentityProxy>(EntityManager().SingletonEntity<TagCameraTarget>());
    if (!target)
        return;

    int count = 0;
    for (auto& [identity, member] : _teammates.IdentityToTeammate())
    {
        // Once the array is full the rest are skipped, so the teammates' order decides who is
        // shown, not their distance.
        if (!member.InsideBushes || !member.Transform || count == MAX_PLAYERS_BENDING_BUSHES)
            continue;
        const Vector2 place = OnGround(*member.Transform);
        // The distance ignores height. The vector's x and y hold the world's x and z.
        if (glm::distance(place, OnGround(target->GetTransform())) <= _visibleRadius)
            _playersPositions[count++] = {place, 0, 0};
    }
    // Entries past the count keep older positions: after a fall from 3 to 1, the last two are
    // stale, and only the count tells them apart.
    Show(count);
}

void BushesGraphicsSystem::Show(int count) const
{
    // Static, so the names are looked up on the first call only.
    static const int countId = ShaderPropertyId("_BushesPlayersCount");
    static const int positionsId = ShaderPropertyId("_BushesPlayersPosition");
    static const int radiusId = ShaderPropertyId("_BushesVisibilityRadius");
    GlobalShaderValues().SetInt(countId, count);
    GlobalShaderValues().SetVectors(positionsId, _playersPositions);
    GlobalShaderValues().SetFloat(radiusId, _bendRadius);
}

}
