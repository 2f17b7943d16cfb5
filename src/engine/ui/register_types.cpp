#include "engine/ui/register_types.h"

#include "engine/describe/type_table.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/horizontal_layout_group.h"
#include "engine/ui/text/register_types.h"
#include "engine/ui/text_label.h"
#include "engine/ui/toggle.h"

namespace Lib::Engine
{

void RegisterUiTypes(TypeTable& types)
{
    RegisterTextTypes(types);
    types.Add<TextLabel>();
    types.Add<Button>();
    types.Add<Toggle>();
    types.Add<CanvasGroup>();
    types.Add<LayoutPadding>();
    types.Add<HorizontalLayoutGroup>();
}

}
