/*
 * Declares the call that enters the benchmark types into a type table.
 */
#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Benchmarks
{

void RegisterBenchmarkTypes(Lib::Engine::TypeTable& types);

}
