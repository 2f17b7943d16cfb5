#include "client/presentation/arrows/arrow_container_proxy.h"

#include "client/battle/hud/widgets/on_screen_arrow.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"

namespace Mechanic::Battle::Impl::Client::Component
{

void ArrowContainerProxy::Describe(Lib::Engine::TypeBuilder<ArrowContainerProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(IconArrowToSafeZone, .Required = true),
        FIELD(IconArrowBlueprint, .Required = true),
        FIELD(TeammateIconArrowBlueprint, .Required = true),
        FIELD(CapturedActorIconArrowBlueprint, .Required = true),
        FIELD(AboveUiArrowsRoot, .Required = true),
    });
}

}
