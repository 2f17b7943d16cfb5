/*
 * Throws when a condition fails and debug assertions are on. With them off the condition is still
 * worked out, but its result is ignored.
 */
#pragma once

#include "core/logging/debug_logger.h"
#include "engine/base/error.h"

namespace Lib::Engine::Utils
{

struct QuorlAssert
{
    class AssertionException : public Error
    {
    public:
        AssertionException() : Error("Assertion failed") {}
    };

    // only in builds with debug assertions
    static void That(bool condition)
    {
        if (HAS_DEBUG_ASSERTIONS && !condition)
            throw AssertionException();
    }
};

}
