#include "engine_support/importable_config.h"

#include "engine/describe/type_builder.h"

namespace Mechanic
{

void IImportableConfig::Describe(Lib::Engine::TypeBuilder<IImportableConfig>& type) { type.Define({}); }

}
