/*
 * Enters the interface's types in the type table: those of particles, text, canvases and controls
 * through their own functions, and the two that belong to no such group directly.
 */
#include "engine/ui/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/particles/register_types.h"
#include "engine/ui/appears_late.h"
#include "engine/ui/canvas/register_types.h"
#include "engine/ui/controls/register_types.h"
#include "engine/ui/text/register_types.h"
#include "engine/ui/unchecked.h"

namespace Lib::Engine
{

void RegisterUiTypes(TypeTable& types)
{
    RegisterParticleTypes(types); // canvases draw them too
    RegisterTextTypes(types);
    RegisterCanvasTypes(types);
    RegisterControlTypes(types);
    types.Add<AppearsLate>();
    types.Add<Unchecked>();
}

}
