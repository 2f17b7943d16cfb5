#include "engine/render/render_state.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Describe(EnumBuilder<CompareFunction>& values)
{
    values.Define({VALUE(Never), VALUE(Less), VALUE(Equal), VALUE(LessOrEqual), VALUE(Greater), VALUE(NotEqual),
                   VALUE(GreaterOrEqual), VALUE(Always)});
}

void Describe(EnumBuilder<StencilOperation>& values)
{
    values.Define({VALUE(Keep), VALUE(Zero), VALUE(Replace), VALUE(Increment), VALUE(Decrement), VALUE(Invert)});
}

}
