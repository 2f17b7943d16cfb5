#include "engine/base/error.h"

#include "engine/base/call_stack.h"
#include "engine/base/type_name.h"

namespace Lib::Engine
{

namespace
{

// "Kind: message" of any exception; `inner` becomes the error that caused it, or none.
std::string Headline(const std::exception_ptr& exception, std::exception_ptr& inner)
{
    inner = nullptr;
    try
    {
        std::rethrow_exception(exception);
    }
    catch (const Error& error)
    {
        inner = error.Inner();
        return error.Kind() + ": " + error.Message();
    }
    catch (const std::exception& error)
    {
        return ShortTypeName(typeid(error)) + ": " + error.what();
    }
    catch (...)
    {
        return "Unknown exception";
    }
}

}

Error::Error(std::string message, std::exception_ptr inner)
    : _message(std::move(message)),
      _inner(std::move(inner)),
      _stack(std::make_shared<const CallStack>(CallStack::Capture(1)))
{}

std::string Error::StackText() const { return _stack->Text(); }

std::string Error::FullText() const
{
    std::string text = Kind() + ": " + Message() + '\n';
    for (std::exception_ptr cause = Inner(); cause;)
    {
        std::exception_ptr next;
        text += "Caused by " + Headline(cause, next) + '\n';
        cause = next;
    }
    return text + StackText();
}

std::string Error::Kind() const { return ShortTypeName(typeid(*this)); }

std::string DescribeError(const std::exception_ptr& error)
{
    if (!error)
        return {};
    try
    {
        std::rethrow_exception(error);
    }
    catch (const Error& known)
    {
        return known.FullText();
    }
    catch (...)
    {
        std::exception_ptr none;
        return Headline(error, none);
    }
}

}
