#include "engine/assets/authored_event.h"

#include "engine/base/engine_log.h"
#include "engine/describe/members.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void AuthoredEvent::Invoke(const Value& argument) const
{
    // a call may change the list that it stands in
    const auto calls = Calls;
    for (auto& call : calls)
    {
        auto* target = call.Target.Get();
        if (!target)
            continue;
        auto operation = FindOperation(*target, call.Operation);
        auto& value = call.With.HasValue() ? call.With : argument;
        if (!operation || (operation->Argument() && operation->Argument() != value.Type()))
        {
            EngineLog::Error(target, "{0} has no operation {1} for the argument of this event.", target->Text(),
                             call.Operation);
            continue;
        }
        operation->Call(value);
    }
}

void AuthoredCall::Describe(TypeBuilder<AuthoredCall>& type)
{
    type.Define({FIELD(Target, .Json = "target"), FIELD(Operation, .Json = "call"), FIELD(With, .Json = "with")});
}

void AuthoredEvent::Describe(TypeBuilder<AuthoredEvent>& type) { type.Define({FIELD(Calls, .IsWhole = true)}); }

}
