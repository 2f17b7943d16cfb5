#pragma once

#include "engine/assets/ref.h"
#include "engine/describe/forward.h"
#include "engine/describe/values.h"

#include <string>
#include <vector>

namespace Lib::Engine
{

// One line of an authored event: calls an operation of an object by name.
//   { "target": "@Rate:RateUsView", "call": "RateUs", "with": 3 }
struct AuthoredCall
{
    Ref<Object> Target;
    std::string Operation;
    Value With; // without one the event's own argument is passed

    static void Describe(TypeBuilder<AuthoredCall>& type);
};

// What a file says is to happen on an event.
class AuthoredEvent
{
public:
    std::vector<AuthoredCall> Calls;

    // In order. Calls whose target is gone are skipped; one that takes another argument is an error entry.
    void Invoke(const Value& argument = {}) const;

    static void Describe(TypeBuilder<AuthoredEvent>& type);
};

}
