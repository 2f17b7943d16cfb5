#include "client/presentation/register_types.h"

#include "client/battle/identities/identity_proxy.h"
#include "client/presentation/effects/attach_to_bone_fx.h"
#include "client/presentation/effects/lod_component.h"
#include "client/presentation/effects/vfx_scalers.h"
#include "client/presentation/equipment/attachment_components.h"
#include "client/presentation/equipment/attachment_points.h"
#include "client/presentation/equipment/outfit.h"
#include "client/presentation/equipment/performer.h"
#include "client/presentation/ground/map_placements.h"
#include "client/presentation/ropes/vfx_rope_proxy.h"
#include "engine/describe/type_names.h"
#include "engine/describe/type_table.h"
#include "engine/ecs/component_types.h"

namespace Mechanic
{

static void RegisterEquipmentTypes(Lib::Engine::TypeTable& types)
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
    types.Add<AttachmentPoint>();
    types.Add<BodyAttachmentPoint>();
    types.Add<HeadAttachmentPoint>();
    types.Add<LegsAttachmentPoint>();
    types.Add<CollarAttachmentPoint>();
    types.Add<WeaponAttachmentPoint>();
    types.Add<Outfit>();
    types.Add<Performer>();
}

void RegisterPresentationTypes(Lib::Engine::TypeTable& types)
{
    auto add = [&]<class T>() {
        types.Add<T>();
        Lib::Engine::ECS::RegisterComponent<T>(Lib::Engine::ShortNameOf(Lib::Engine::FullNameOf(typeid(T))));
    };
    using namespace Battle::Impl::Client;
    add.operator()<IdentityProxy>();
    add.operator()<VfxRopeProxy>();

    types.Add<App::Client::Battle::Graphics::MapPlacements>();
    types.Add<App::Client::Battle::Graphics::MapPlacements::Placement>();

    RegisterEquipmentTypes(types);
    types.Add<Battle::Impl::Client::Component::LODComponent>();
    types.Add<App::Client::Battle::Views::AttachToBoneFx>();
    App::Client::Battle::Views::RegisterVfxScalerTypes(types);
}

}
