#include "client/battle/world/client_world.h"

#include "app/client/client_app.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/lifetime/ref_counting_systems.h"
#include "battle/foundation/world/world_extensions.h"
#include "battle/match/spoilers/casting_spoiler_system.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/hud/hud_systems.h"
#include "client/battle/identities/clean_up_systems.h"
#include "client/battle/identities/create_identity_system.h"
#include "client/battle/identities/destroy_identities_system.h"
#include "client/battle/intake/deserialization_system.h"
#include "client/battle/prediction/prediction_systems.h"
#include "client/battle/transforms/smooth_server_time_system.h"
#include "client/battle/transforms/transform_systems.h"
#include "client/battle/world/spectation_system.h"
#include "client/presentation/actors/actors_visibility_system.h"
#include "client/presentation/actors/update_actor_animation_system.h"
#include "client/presentation/arrows/screen_arrow_system.h"
#include "client/presentation/audio/audio_systems.h"
#include "client/presentation/buildings/building_view_roof_system.h"
#include "client/presentation/capture/update_capture_target_visual_system.h"
#include "client/presentation/effects/effect_systems.h"
#include "client/presentation/equipment/update_player_equipment_system.h"
#include "client/presentation/features/picture_systems.h"
#include "client/presentation/graphics/bushes_graphics_system.h"
#include "client/presentation/graphics/update_astral_world_lighting_system.h"
#include "client/presentation/loot/loot_icon_systems.h"
#include "client/presentation/minimap/battle_status_panel.h"
#include "client/presentation/minimap/death_zone_movement_notification_system.h"
#include "client/presentation/minimap/update_map_system.h"
#include "client/presentation/panels/panel_systems.h"
#include "client/presentation/ropes/vfx_rope_system.h"
#include "client/presentation/spoilers/spoiler_systems.h"
#include "client/presentation/teams/teammate_panel.h"
#include "client/presentation/teams/teammate_raise_circle.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/astral_world_config.h"
#include "config/scenarios/death_zone_config.h"

namespace App::Client::Battle
{

namespace ECS = Lib::Engine::ECS;
namespace Rules = Mechanic::Battle::Impl::Shared;

namespace
{

// Each system says in its declaration where it runs. Those that nothing orders run as they stand here.
void AddSystems(ECS::World& world, const BattleFacade& facade)
{
    using namespace Mechanic::Battle::Impl::Client::System;

    world.AddSystem<Rules::System::CastingSpoilerSystem>();

    // what the server sends, and its views
    auto& views = world.AddSystem<CreateIdentitySystem>(facade.WorldPositionManager());
    world.AddSystem<SmoothServerTimeSystem>();
    world.AddSystem<DeserializationSystem>();
    world.AddSystem<Teams::SpectationSystem>(views);

    // where they stand
    world.AddSystem<TransformGroup::ApplyDirectionLockSystem>();
    world.AddSystem<TransformGroup::RecordTransformFromServerSystem>(views.IdentityMap);
    world.AddSystem<TransformGroup::UpdateTransformSystem>();
    world.AddSystem<TransformGroup::UpdateCameraPositionSystem>();

    world.AddSystem<Rules::System::RefCounting::DestroyUnusedReferences>();
    world.AddSystem<Rules::System::RefCounting::IncrementReferencesSystem>();
    world.AddSystem<Rules::System::RefCounting::ResetReferenceCount>();

    // what the player does
    Mechanic::Battle::Impl::Client::AddInputAndPredictionSystems(world);
    AddHudSystems(world);

    // how it all looks
    auto& teammates = world.AddSystem<Teams::UpdateTeammateSystem>(views);
    world.AddSystem<ActorsVisibilitySystem>(views.IdentityMap, teammates);
    world.AddSystem<UpdateActorAnimationSystem>(views.IdentityMap, teammates);
    world.AddSystem<UpdatePlayerEquipmentSystem>(views);
    AddEffectSystems(world, views.IdentityMap);
    AddSpoilerSystems(world, views.IdentityMap);
    world.AddSystem<VfxRopeSystem>(views.IdentityMap);
    AddLootSystems(world, views.IdentityMap);

    // what lies over it
    auto& panels = AddPanelSystems(world, views, teammates);
    world.AddSystem<UpdateCaptureTargetVisualSystem>(views.IdentityMap);

    // the whole picture
    auto& config = Rules::Configs::GameConfigProvider::Instance().GetGameConfig();
    world.AddSystem<UpdateDeathZoneSystem>();
    world.AddSystem<BuildingViewRoofSystem>(teammates);
    world.AddSystem<Graphics::Bushes::BushesGraphicsSystem>(teammates);
    world.AddSystem<UpdateDamagePostEffectSystem>(config.PlayerConfig.LowHpThreshold,
                                                  config.PlayerConfig.LowHpFadeDuration);
    world.AddSystem<AstralWorld::UpdateAstralWorldLightingSystem>(*config.AstralWorldConfig);

    // what tells of the battle as a whole
    world.AddSystem<UpdateBattleStatusPanelSystem>();
    world.AddSystem<DeathZoneMovementNotificationSystem>(*config.DeathZone);
    world.AddSystem<Teams::TeammateKnockdownRaiseCounterViewSystem>(views, teammates);
    if (facade.IsTeamMode())
        world.AddSystem<Teams::TeammatePanelSystem>(views, teammates);
    auto& map = world.AddSystem<UpdateMapSystem>(views.IdentityMap, teammates);
    auto& arrows = world.AddSystem<ScreenArrowSystem>(views.IdentityMap, teammates);

    // what is heard
    world.AddSystem<Audio::AudioEventsSystem>(views.IdentityMap);
    world.AddSystem<Audio::AudioListenerSystem>();

    // what has ended
    world.AddSystem<DestroyDataFromServerSystem>();
    auto& destruction = world.AddSystem<DestroyIdentitiesSystem>(views.IdentityMap);
    destruction.OnRemoveAssociatedObjects.Add({&map.IdToIconMap, &UpdateMapSystem::Icons::Return});
    destruction.OnRemoveAssociatedObjects.Add({&arrows.IdToArrowMap, &ScreenArrowSystem::Arrows::Return});
    destruction.OnRemoveAssociatedObjects.Add({&panels, &AttachStatsSystem::DetachStats});
    world.AddSystem<DestroyChildSystem>();
    world.AddSystem<DestroyAfterFadeOutSystem>();
    world.AddSystem<DestroyEmptyFadingVfxSystem>();
}

// While it lives, systems that name no group run in this one.
class OverrideDefaultComponentSystemGroup
{
public:
    explicit OverrideDefaultComponentSystemGroup(ECS::GroupType group)
        : _previous(ECS::SetDefaultComponentSystemGroup(group))
    {}
    OverrideDefaultComponentSystemGroup(const OverrideDefaultComponentSystemGroup&) = delete;
    ~OverrideDefaultComponentSystemGroup() { ECS::SetDefaultComponentSystemGroup(_previous); }

private:
    const ECS::GroupType _previous;
};

Shared::ABTesting::FeaturesData FeaturesOfPlayer()
{
    if (!ClientApp::InstanceExists())
        return {};
    return Shared::ABTesting::FeaturesData::Of(ClientApp::Instance().FeatureSwitcher());
}

}

std::unique_ptr<ECS::World> CreateClientWorld(const BattleFacade& facade)
{
    const OverrideDefaultComponentSystemGroup oncePerFrame(ECS::GroupType::Of<ECS::InitializationSystemGroup>());
    auto& general = Rules::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig;

    auto world = std::make_unique<ECS::World>("ClientWorld");
    CreateEntityNull(*world);
    CreateFeaturesData(*world, FeaturesOfPlayer());
    ECS::World::SetDefault(world.get());
    CreateAndAddDefaultCommandBufferSystems(*world);
    Rules::CreateClientStaticData(world->EntityManager(), general.GetClientComponent());

    AddSystems(*world, facade);
    SortAllSystemAndAddTime(*world);
    AddWorldToPlayerLoop(*world);
    return world;
}

}
