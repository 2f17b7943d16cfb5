#include "ui/views/register_types.h"

#include "engine/describe/type_table.h"
#include "engine/render/sprite.h"
#include "ui/views/initializable_ref.h"

namespace Lib::Engine::UI
{

void RegisterViewTypes(TypeTable& types)
{
    types.Add<AInitializableRef>();
    types.Add<StringInitializableRef>();
    types.Add<IntInitializableRef>();
    types.Add<FloatInitializableRef>();
    types.Add<BoolInitializableRef>();
    types.Add<Vector2InitializableRef>();
    types.Add<Vector3InitializableRef>();
    types.Add<ColorInitializableRef>();
    types.Add<SpriteInitializableRef>();
    types.Add<ActionInitializableRef>();
    types.Add<ActionIntInitializableRef>();
    types.Add<ActionFloatInitializableRef>();
    types.Add<ActionBoolInitializableRef>();
    types.Add<ActionStringInitializableRef>();
}

}
