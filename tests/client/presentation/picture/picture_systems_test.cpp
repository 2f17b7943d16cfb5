#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/presentation/actors/scene_proxies.h"
#include "client/presentation/features/death_zone_render_feature.h"
#include "client/presentation/features/picture_systems.h"
#include "client/presentation/features/vignette_and_damage_render_feature.h"
#include "client/presentation/graphics/update_astral_world_lighting_system.h"
#include "config/scenarios/astral_world_config.h"
#include "engine/ecs/world.h"
#include "engine/render/light.h"
#include "register_all_types.h"
#include "tests/engine/scene/recorder.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Client
{

using namespace App::Client::Battle::Graphics;
using namespace Shared::Component::Stats;
using namespace Shared::Component::Snapshot;
using Lib::Engine::MakeNode;
using Lib::Engine::RenderPipelineAsset;
using Shared::Component::Identity;
using Zone = Shared::Component::DeathZone::DeathZone;

namespace
{

struct Tier
{
    Tier() { Pipeline.RendererFeatures = {&Storm, &Overlay}; }

    RenderPipelineAsset Pipeline;
    DeathZoneRenderFeature Storm;
    VignetteAndDamage::VignetteAndDamageRenderFeature Overlay;
};

enum class Where
{
    Astral,
    Leaving,
    Real
};

struct Snapshot
{
    float Radius;
    int Health; // of 100
    Where Player;
};

// A client's world in which the camera follows fighter 7, and each fade takes four frames.
class Match
{
public:
    explicit Match(float fadeSeconds = 1)
    {
        _astral.LightIntensity = 0;
        _astral.LightBlendDuration = fadeSeconds;
        _systems = {&_world.AddSystem<System::UpdateDeathZoneSystem>(),
                    &_world.AddSystem<System::UpdateDamagePostEffectSystem>(0.3f, fadeSeconds),
                    &_world.AddSystem<System::AstralWorld::UpdateAstralWorldLightingSystem>(_astral)};
        _world.SetTime({0, 0.25f});

        auto& sun = *MakeNode("Sun").AddComponent<LightProxy>();
        Sun = sun.Light = sun.Node().FindComponent<Lib::Engine::Light>();
        sun.ColorIntensity = 1;
        _entities.AddObject(_entities.CreateEntity(), sun);

        auto& view = *MakeNode("Fighter").AddComponent<IdentityProxy>();
        view.Value = 7;
        _entities.AddObject(_entities.CreateEntity(ECS::Archetype::Of<Component::TagCameraTarget>()), view);
    }

    void RunFrame(const std::optional<Snapshot>& news)
    {
        _entities.DestroyEntities(_entities.MakeQuery().All<Component::TagDataFromServer>());
        if (news)
        {
            const auto zone = _entities.CreateEntity(ECS::Archetype::Of<Component::TagDataFromServer, Zone>());
            _entities.Get<Zone>(zone).CurrentRadius = news->Radius;
            const auto own = AddFighter(7, news->Health);
            AddFighter(8, 1);
            _entities.Add<TagMainPlayer>(own);
            if (news->Player == Where::Real)
                _entities.Add<InRealWorld>(own);
            else
                _entities.Add<InAstralWorld>(own);
            if (news->Player == Where::Leaving)
                _entities.Add<ExitingAstralWorld>(own);
        }
        for (auto* system : _systems)
            system->Update();
    }

    Lib::Engine::Ref<Lib::Engine::Light> Sun;

private:
    Entity AddFighter(std::uint32_t identity, int health)
    {
        const auto fighter = _entities.CreateEntity(
            ECS::Archetype::Of<Component::TagDataFromServer, TagPlayer, Identity, Health, HealthMax>());
        _entities.Set(fighter, Identity(identity));
        _entities.Get<Health>(fighter).Value = health;
        _entities.Get<HealthMax>(fighter).Value = 100;
        return fighter;
    }

    Shared::Configs::AstralWorldConfig _astral;
    ECS::World _world{"client"};
    ECS::EntityManager& _entities = _world.EntityManager();
    std::vector<ECS::System*> _systems;
};

using PictureSystems = Lib::Engine::SceneTest;

}

TEST_F(PictureSystems, FollowTheBattleThroughEmptyFramesTiersAndBattles)
{
    RegisterBattleComponents();
    RegisterAllTypes(Lib::Engine::Types());
    Tier tiers[2];
    std::optional<Match> match;
    constexpr float none = DeathZoneRenderFeature::NoZone;
    using enum Where;

    const struct
    {
        std::optional<float> NewBattle; // with the seconds of its fades
        int Tier;
        std::optional<Snapshot> News;
        float Radius, Tint, Sun;
    } frames[] = {
        {1, 0, {}, none, 0, 1},
        {{}, 0, {{90, 30, Astral}}, 90, 0, 0},
        {{}, 0, {{80, 29, Leaving}}, 80, 0.25f, 0.25f},
        {{}, 0, {}, 80, 0.5f, 0.5f},
        {{}, 1, {}, 80, 0.75f, 0.75f},
        {{}, 1, {{70, 50, Real}}, 70, 0.5f, 1},
        {{}, 0, {}, 70, 0.25f, 1},
        {0, 1, {}, none, 0, 1},
        {{}, 1, {{0, 5, Astral}}, 0, 1, 0},
        {{}, 1, {{0, 99, Leaving}}, 0, 0, 1},
    };
    for (auto& frame : frames)
    {
        SCOPED_TRACE(&frame - frames);
        if (frame.NewBattle)
            match.emplace(*frame.NewBattle);
        auto& tier = tiers[frame.Tier];
        RenderPipelineAsset::Active = &tier.Pipeline;
        match->RunFrame(frame.News);

        EXPECT_EQ(tier.Storm.Settings.CircleRadius, frame.Radius);
        EXPECT_EQ(tier.Overlay.renderSettings.DamagePower, frame.Tint);
        EXPECT_EQ(match->Sun->Intensity, frame.Sun);
    }
}

}
