#include "engine/ui/controls/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/control_checks.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/scrollbar.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/lists/sample_rows.h"

namespace Lib::Engine
{

void RegisterControlTypes(TypeTable& types)
{
    types.Add<ScrollEasing>();
    types.Add<Selectable>();
    types.Add<Button>();
    types.Add<ToggleGroup>();
    types.Add<Toggle>();
    types.Add<Slider>();
    types.Add<InputField>();
    types.Add<Scrollbar>();
    types.Add<ScrollView>();
    types.Add<ListAdapter>();
    types.Add<SampleRows>();

    AddControlChecks();
}

}
