#include "client/presentation/actors/register_types.h"

#include "client/presentation/actors/actor_animation_proxy.h"
#include "client/presentation/actors/animation_listeners.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "client/presentation/actors/friend_foe_color.h"
#include "client/presentation/actors/scene_proxies.h"
#include "client/presentation/cloth/spring_bones.h"
#include "client/presentation/equipment/attachment_points.h"
#include "client/presentation/equipment/equipment_proxy.h"
#include "client/presentation/equipment/mannequin.h"
#include "client/presentation/equipment/outfit.h"
#include "client/presentation/equipment/performer.h"
#include "client/presentation/equipment/weapon_shiny_material_proxy.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/register_types.h"

using Lib::Engine::TypeTable;

namespace Mechanic
{

static void RegisterEquipmentTypes(TypeTable& types)
{
    using namespace App::Client::Battle::Views::Equipment::Attachment;
    types.Add<AAttachment>();
    types.Add<SkinnedMeshAttachment>();
    types.Add<CollarAttachment>();
    types.Add<BodyAttachment>();
    types.Add<HeadAttachment>();
    types.Add<LegsAttachment>();
    types.Add<WingsAttachment>();
    types.Add<WeaponAttachment>();
    types.Add<WeaponShinyMaterialProxy>();
    types.Add<AttachmentPoint>();
    types.Add<BodyAttachmentPoint>();
    types.Add<HeadAttachmentPoint>();
    types.Add<LegsAttachmentPoint>();
    types.Add<CollarAttachmentPoint>();
    types.Add<WeaponAttachmentPoint>();
    types.Add<Mannequin>();
    types.Add<Outfit>();
    types.Add<Performer>();
}

static void RegisterMotionTypes(TypeTable& types)
{
    using namespace App::Client::Battle;
    types.Add<Views::Actors::FootAnimationEventListener>();
    types.Add<Views::Actors::AnimationCallbackEventListener>();
    types.Add<Views::Actors::FootprintEffectActivator>();
    types.Add<Graphics::ClothSimulation::SpringCollider>();
    types.Add<Graphics::ClothSimulation::SpringBone>();
    types.Add<Graphics::ClothSimulation::SpringManager>();
}

void RegisterActorTypes(TypeTable& types)
{
    using namespace Battle::Impl::Client;
    RegisterEquipmentTypes(types);
    RegisterMotionTypes(types);
    types.Add<AFriendFoeColorComponent>();
    Lib::Engine::ECS::AddNodeComponents<ControlMaterialProxy, ActorAnimationProxy, EquipmentProxy, FriendFoeColorProxy,
                                        CanvasProxy, LightProxy>(types);
}

}
