/*
 * Describes the curve asset to the engine, with one authored field.
 */
#include "config/ab/curve_config.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void CurveConfig::Describe(TypeBuilder<CurveConfig>& type) { type.Define<Asset, Mechanic::IABConfig>({FIELD(_curve)}); }

}
