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
#include "engine/describe/type_names.h"
#include "engine/ecs/component_types.h"

namespace Mechanic
{

void RegisterPresentationTypes(Lib::Engine::TypeTable& types)
{
    auto add = [&]<class T>() {
        types.Add<T>();
        Lib::Engine::ECS::RegisterComponent<T>(Lib::Engine::ShortNameOf(Lib::Engine::FullNameOf(typeid(T))));
    };
    using namespace Battle::Impl::Client;
    add.operator()<IdentityProxy>();
    add.operator()<VfxRopeProxy>();
    add.operator()<LootIconContainerProxy>();
    add.operator()<LootIconViewProxy>();
    types.Add<LootIconButton>();
    types.Add<App::Client::Battle::Views::FlyingLootView>();
    add.operator()<Component::ArrowContainerProxy>();
    add.operator()<Component::BattleStatusPanelProxy>();
    add.operator()<Component::MapProxy>();
    add.operator()<Component::Teams::TeammatePanel>();
    types.Add<Component::MapIcon>();
    types.Add<Component::CaptureTargetMiniMapIconView>();
    types.Add<Component::Teams::TeammateView>();
    types.Add<Component::Teams::TeammateRaiseCircle>();
    add.operator()<CaptureTargetRadiusViewProxy>();
    add.operator()<CaptureProgressViewProxy>();
    add.operator()<App::Client::Battle::Audio::AudioEffectProxy>();
    add.operator()<App::Client::Battle::Audio::ActorAudioHolder>();
    types.Add<App::Client::Battle::Audio::AudioEffectStatic>();
    types.Add<App::Client::Battle::Graphics::Profiling::FramegaugeManager>();
    types.Add<App::Client::Battle::Graphics::Profiling::ProfilerMenu>();

    App::Client::Battle::Graphics::RegisterGraphicsTypes(types);

    RegisterActorTypes(types);
    types.Add<Battle::Impl::Client::Component::LODComponent>();
    types.Add<App::Client::Battle::Views::AttachToBoneFx>();
    types.Add<App::Client::Battle::Views::Actors::TrailEffectActivator>();
    types.Add<App::Client::Battle::Views::Actors::TrailView>();
    RegisterSpoilerTypes(types);
    RegisterPanelTypes(types);
    App::Client::Battle::Views::RegisterVfxScalerTypes(types);
}

}
