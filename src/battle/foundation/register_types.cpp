#include "battle/foundation/register_types.h"

#include "battle/foundation/math/probability.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle
{

void RegisterFoundationTypes(Lib::Engine::TypeTable& types) { types.Add<Lib::Engine::Mathematics::Probability>(); }

}
