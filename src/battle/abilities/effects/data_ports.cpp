/*
 * Logs errors in wiring and reading data ports without throwing, so the callers go on: an input
 * that refuses an edge keeps the source it had, if any, and an unbound output returns TData{}.
 */
#include "battle/abilities/effects/data_ports.h"

#include "engine/base/format.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::Format;

void LogSecondEdge(const InputPort& input)
{
    input.Owner->LogError("",
                          "Trying to connect multiple edges to a single input port of " + input.Owner->DisplayName());
}

void LogWrongEdge(const NodePort& from, const NodePort& to)
{
    to.Owner->LogError("", Format("Trying to connect edge from {0} to {1} in {2}", from, to, to.Owner->DisplayName()));
}

void LogUnboundOutput(const OutputPort& output)
{
    output.Owner->LogError(
        "", Format("Fatal error: GetData callback was not bound in {0}! See Bind() method", *output.Owner));
}

}
