/*
 * Decides which action, trigger, interrupt and while ports may be joined, and wires them. Inputs
 * hold the handlers that their nodes bind; Connect on an output copies these handlers or adds a
 * call that forwards to the input. Invoking an output then runs what was gathered, without a look
 * at the edges. Binding must therefore come before wiring, and Deserialize empties the lists
 * before both are done again.
 */
#include "battle/abilities/effects/action_ports.h"

#include "battle/abilities/effects/data_ports.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

namespace
{

using Lib::Engine::TypeBuilder;
using Lib::Engine::TypeInfo;
using Lib::Engine::TypePointer;

// what the ports carry; never made
struct ActionSignal;
struct TriggerSignal;
struct WhileSignal;
struct InterruptSignal;

// True for derived ports too: an InterruptInputPort also counts as an ActionInputPort.
template <class Port>
bool Is(const NodePort& port)
{
    return dynamic_cast<const Port*>(&port) != nullptr;
}

// Appends what is bound to the input. An input without a handler can hear nothing.
template <class... Args>
bool CopyHandlers(PushHandlers<Args...>& to, const PushHandlers<Args...>& from, const InputPort& input)
{
    // Only logs. The edge then adds nothing, and the caller learns of it from the result.
    if (from.IsEmpty())
        input.Owner->LogError(
            "", Lib::Engine::Format("Fatal error: TriggeredDelegate callback was not bound in {0}! See Bind() method",
                                    *input.Owner));
    to.Add(from);
    return !from.IsEmpty();
}

}

const TypeInfo& ActionInputPort::PortType() const { return *TypePointer<ActionSignal>; }
const TypeInfo& ActionOutputPort::PortType() const { return *TypePointer<ActionSignal>; }
// Differs from the type of the ActionInputPort it derives from, so the two can be told apart by
// PortType.
const TypeInfo& InterruptInputPort::PortType() const { return *TypePointer<InterruptSignal>; }
const TypeInfo& TriggerInputPort::PortType() const { return *TypePointer<TriggerSignal>; }
const TypeInfo& TriggerOutputPort::PortType() const { return *TypePointer<TriggerSignal>; }
const TypeInfo& WhileInputPort::PortType() const { return *TypePointer<WhileSignal>; }
const TypeInfo& WhileOutputPort::PortType() const { return *TypePointer<WhileSignal>; }

bool ActionInputPort::CanConnect(const NodePort& other) const
{
    // For a trigger the decision is left to the output, which knows the special cases.
    // TriggerOutputPort::CanConnect must not ask back here, or the two would call each other
    // without end.
    return Is<ActionOutputPort>(other) || (Is<TriggerOutputPort>(other) && other.CanConnect(*this));
}

bool ActionOutputPort::CanConnect(const NodePort& other) const { return Is<ActionInputPort>(other); }

bool TriggerOutputPort::CanConnect(const NodePort& other) const
{
    // These two inputs have signal types of their own, so they are named here; the rest follows
    // the common rule of OutputPort.
    return Is<WhileInputPort>(other) || Is<InterruptInputPort>(other) || OutputPort::CanConnect(other);
}

bool WhileInputPort::CanConnect(const NodePort& other) const
{
    return Is<WhileOutputPort>(other) || (Is<TriggerOutputPort>(other) && other.CanConnect(*this));
}

bool WhileOutputPort::CanConnect(const NodePort& other) const { return Is<WhileInputPort>(other); }

void ActionOutputPort::Connect(InputPort& port)
{
    // Takes interrupts as well, since they derive from ActionInputPort.
    if (auto* input = dynamic_cast<ActionInputPort*>(&port))
        CopyHandlers(_connections, input->OnTriggered, port);
    else
        LogWrongEdge(port, *this);
}

void TriggerOutputPort::Connect(InputPort& port)
{
    // Unlike the copies below, this holds a pointer to the input and reads its handlers at each
    // call. Handlers bound later are heard too, an input without any logs no error, and the port
    // must live as long as the connection.
    if (auto* span = dynamic_cast<WhileInputPort*>(&port))
        _connections.Add([span](const EffectContext& context, Entity entity) {
            // All start handlers run before the first finish handler. If one of them throws, the
            // finish isn't called.
            span->OnStart.Invoke(context, entity);
            span->OnFinish.Invoke(context, entity);
        });
    else if (auto* interrupt = dynamic_cast<InterruptInputPort*>(&port))
        _connections.Add([interrupt](const EffectContext& context, Entity) { interrupt->OnTriggered.Invoke(context); });
    else if (auto* input = dynamic_cast<TriggerInputPort*>(&port))
        CopyHandlers(_connections, input->OnTriggered, port);
    else
        LogWrongEdge(port, *this);
}

void WhileOutputPort::Connect(InputPort& port)
{
    auto* input = dynamic_cast<WhileInputPort*>(&port);
    if (!input)
        return LogWrongEdge(port, *this);
    // An input without start handlers gets no finish either, so it never hears the end of a span
    // whose start it missed. A missing finish handler alone isn't reported.
    if (CopyHandlers(_onStart, input->OnStart, port))
        _onFinish.Add(input->OnFinish);
}

void WhileInputPort::Deserialize()
{
    // Without this, binding again would add to the old handlers and each would run twice.
    OnStart.Clear();
    OnFinish.Clear();
}

void WhileOutputPort::Deserialize()
{
    // Drops the copies made by Connect; edges have to be wired again afterwards.
    _onStart.Clear();
    _onFinish.Clear();
}

void ActionInputPort::Describe(TypeBuilder<ActionInputPort>& type) { type.Define<InputPort>({}); }
void ActionOutputPort::Describe(TypeBuilder<ActionOutputPort>& type) { type.Define<OutputPort>({}); }
void InterruptInputPort::Describe(TypeBuilder<InterruptInputPort>& type) { type.Define<ActionInputPort>({}); }
void TriggerInputPort::Describe(TypeBuilder<TriggerInputPort>& type) { type.Define<InputPort>({}); }
void TriggerOutputPort::Describe(TypeBuilder<TriggerOutputPort>& type) { type.Define<OutputPort>({}); }
void WhileInputPort::Describe(TypeBuilder<WhileInputPort>& type) { type.Define<InputPort>({}); }
void WhileOutputPort::Describe(TypeBuilder<WhileOutputPort>& type) { type.Define<OutputPort>({}); }

}
