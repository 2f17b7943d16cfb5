/*
 * Checks that an error tells its kind, message, cause and place of throwing, and that
 * DescribeError() also copes with foreign exceptions and with thrown values that are no
 * exceptions.
 */
#include "engine/base/error.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

// Must not be inlined: the test looks for this function's name in the stack text, which needs a
// frame of its own.
[[gnu::noinline]] static void FailDeepInside()
{
    throw ArgumentError("wrong", "name", std::make_exception_ptr(std::runtime_error("the cause")));
}

TEST(Error, TellsKindMessageCauseAndPlace)
{
    try
    {
        FailDeepInside();
        FAIL();
    }
    catch (const Error& error)
    {
        EXPECT_EQ(error.Message(), "wrong");
        EXPECT_TRUE(error.FullText().starts_with("ArgumentError: wrong\nCaused by runtime_error: the cause\n"))
            << error.FullText();
        EXPECT_NE(error.StackText().find("FailDeepInside"), std::string::npos) << error.StackText();
        EXPECT_EQ(DescribeError(std::current_exception()), error.FullText());
    }
    EXPECT_EQ(DescribeError(std::make_exception_ptr(std::runtime_error("foreign"))), "runtime_error: foreign");
    EXPECT_EQ(DescribeError(std::make_exception_ptr(5)), "Unknown exception");
}

}
