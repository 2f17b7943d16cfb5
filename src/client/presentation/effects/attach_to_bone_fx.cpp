#include "client/presentation/effects/attach_to_bone_fx.h"

#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Views
{

void AttachToBoneFx::Describe(Lib::Engine::TypeBuilder<AttachToBoneFx>& type)
{
    type.Define<SceneBehaviour>({FIELD(_boneName)});
}

}
