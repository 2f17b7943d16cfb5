#include "engine/tween/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/tween/ease.h"

namespace Lib::Engine
{

void RegisterTweenTypes(TypeTable& types) { types.Add<Ease>(); }

}
