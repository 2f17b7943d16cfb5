/*
 * Enters the benchmarks, their plot and the vector holders of the serialization benchmark into a
 * type table, each with a call of its own. A new described benchmark type needs a line here as
 * well.
 */
#include "tools/benchmarks/register_types.h"

#include "engine/describe/type_builder.h"
#include "tools/benchmarks/custom_serialization_benchmark.h"
#include "tools/benchmarks/path_finding_benchmark.h"
#include "tools/benchmarks/physics_benchmarks.h"
#include "tools/benchmarks/reactive_benchmark.h"
#include "tools/benchmarks/serialization_benchmark.h"
#include "tools/benchmarks/vfx_benchmark.h"

namespace App::Benchmarks
{

void RegisterBenchmarkTypes(Lib::Engine::TypeTable& types)
{
    // Bases stand before the types that name them in Define: BaseBenchmark before the benchmarks,
    // IVectorHolder before VectorHolder.
    types.Add<BaseBenchmark>();
    types.Add<BenchmarkPlot>();
    types.Add<CharacterController2DBenchmark>();
    types.Add<ColliderOverlapBenchmark>();
    types.Add<CustomSerializationBenchmark>();
    types.Add<SerializationBenchmark>();
    types.Add<SerializationBenchmark::IVectorHolder>();
    types.Add<SerializationBenchmark::VectorHolder>();
    types.Add<ReactiveBenchmark>();
    types.Add<PathFindingBenchmark>();
    types.Add<VfxBenchmark>();
}

}
