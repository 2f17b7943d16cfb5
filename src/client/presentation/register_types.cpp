#include "client/presentation/register_types.h"

#include "battle/foundation/model/lod_component.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/presentation/actors/register_types.h"
#include "client/presentation/arrows/arrow_container_proxy.h"
#include "client/presentation/audio/actor_audio_holder.h"
#include "client/presentation/audio/audio_effect_proxy.h"
#include "client/presentation/audio/audio_effect_static.h"
#include "client/presentation/capture/capture_views.h"
#include "client/presentation/effects/attach_to_bone_fx.h"
#include "client/presentation/effects/trails.h"
#include "client/presentation/effects/vfx_scalers.h"
#include "client/presentation/graphics/register_types.h"
#include "client/presentation/loot/flying_loot.h"
#include "client/presentation/loot/loot_icon.h"
#include "client/presentation/minimap/battle_status_panel.h"
#include "client/presentation/minimap/map_proxy.h"
#include "client/presentation/panels/panel_systems.h"
#include "client/presentation/profiling/framegauge_manager.h"
#include "client/presentation/profiling/profiler_menu.h"
#include "client/presentation/ropes/vfx_rope_proxy.h"
#include "client/presentation/spoilers/spoiler_proxies.h"
#include "client/presentation/teams/teammate_panel.h"
#include "client/presentation/teams/teammate_raise_circle.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/register_types.h"

namespace Mechanic
{

void RegisterPresentationTypes(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Client;
    using namespace App::Client::Battle;
    Lib::Engine::ECS::AddNodeComponents<
        IdentityProxy, VfxRopeProxy, LootIconContainerProxy, LootIconViewProxy, Component::ArrowContainerProxy,
        Component::BattleStatusPanelProxy, Component::MapProxy, Component::Teams::TeammatePanel,
        CaptureTargetRadiusViewProxy, CaptureProgressViewProxy, Audio::AudioEffectProxy, Audio::ActorAudioHolder>(
        types);
    types.Add<LootIconButton>();
    types.Add<Views::FlyingLootView>();
    types.Add<Component::MapIcon>();
    types.Add<Component::CaptureTargetMiniMapIconView>();
    types.Add<Component::Teams::TeammateView>();
    types.Add<Component::Teams::TeammateRaiseCircle>();
    types.Add<Audio::AudioEffectStatic>();
    types.Add<Graphics::Profiling::FramegaugeManager>();
    types.Add<Graphics::Profiling::ProfilerMenu>();

    Graphics::RegisterGraphicsTypes(types);

    RegisterActorTypes(types);
    types.Add<Component::LODComponent>();
    types.Add<Views::AttachToBoneFx>();
    types.Add<Views::Actors::TrailEffectActivator>();
    types.Add<Views::Actors::TrailView>();
    RegisterSpoilerTypes(types);
    RegisterPanelTypes(types);
    Views::RegisterVfxScalerTypes(types);
}

}
