#pragma once

#include <exception>
#include <memory>
#include <string>

namespace Lib::Engine
{

class CallStack;

// The base of everything that program code throws: a message, perhaps the error that caused it, and
// the call stack of the place where it was made.
class Error : public std::exception
{
public:
    explicit Error(std::string message, std::exception_ptr inner = nullptr);

    // exactly the text given
    const std::string& Message() const { return _message; }
    const std::exception_ptr& Inner() const { return _inner; }

    // may be empty
    std::string StackText() const;

    // kind, message, inner errors, stack
    std::string FullText() const;

    // the short class name, as "ArgumentError"
    std::string Kind() const;

    const char* what() const noexcept override { return _message.c_str(); }

private:
    std::string _message;
    std::exception_ptr _inner;
    std::shared_ptr<const CallStack> _stack;
};

// The text of any caught exception: FullText() of an Error, what() of a foreign one.
std::string DescribeError(const std::exception_ptr& error);

class ArgumentError : public Error
{
public:
    explicit ArgumentError(std::string message, std::string parameter = {}, std::exception_ptr inner = nullptr)
        : Error(std::move(message), std::move(inner)),
          _parameter(std::move(parameter))
    {}

    const std::string& Parameter() const { return _parameter; }

private:
    std::string _parameter;
};

// The message names the parameter when no other text is given.
class ArgumentNullError : public ArgumentError
{
public:
    explicit ArgumentNullError(const std::string& parameter)
        : ArgumentNullError(parameter, "Missing value: " + parameter)
    {}

    ArgumentNullError(std::string parameter, std::string message)
        : ArgumentError(std::move(message), std::move(parameter))
    {}
};

class OutOfRangeError : public ArgumentError
{
public:
    using ArgumentError::ArgumentError;
};

class InvalidOperationError : public Error
{
public:
    using Error::Error;
};

class DisposedError : public InvalidOperationError
{
public:
    explicit DisposedError(std::string objectName)
        : InvalidOperationError("Cannot access a disposed object: " + objectName),
          _objectName(std::move(objectName))
    {}

    const std::string& ObjectName() const { return _objectName; }

private:
    std::string _objectName;
};

// An empty, destroyed or disposed reference was used.
class NullReferenceError : public Error
{
public:
    using Error::Error;
};

class IndexError : public Error
{
public:
    using Error::Error;
};

class KeyNotFoundError : public Error
{
public:
    using Error::Error;
};

class CastError : public Error
{
public:
    using Error::Error;
};

class FormatError : public Error
{
public:
    using Error::Error;
};

class OverflowError : public Error
{
public:
    using Error::Error;
};

class NotSupportedError : public Error
{
public:
    using Error::Error;
};

class AssertionError : public Error
{
public:
    using Error::Error;
};

class IoError : public Error
{
public:
    explicit IoError(std::string message, std::string path = {}) : Error(std::move(message)), _path(std::move(path)) {}

    const std::string& Path() const { return _path; }

private:
    std::string _path;
};

class FileNotFoundError : public IoError
{
public:
    using IoError::IoError;
};

class TimeoutError : public Error
{
public:
    using Error::Error;
};

// Never logged: whoever cancels knows it.
class CancelledError : public Error
{
public:
    explicit CancelledError(std::string message = "The operation was cancelled.") : Error(std::move(message)) {}
};

}
