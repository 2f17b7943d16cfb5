#pragma once

#include "engine/base/error.h"
#include "engine/base/error_message.h"

#include <string_view>

namespace Lib::Engine::Assets
{

// A pack can't be had. The mark in its message is still found in the messages of failures that wrap it.
class CriticalLodestoresException : public Error
{
public:
    static constexpr std::string_view UNIQUE_POSTFIX = "\n$#CriticalLodestoresException$#_Postfix";

    explicit CriticalLodestoresException(std::string message, std::exception_ptr innerException = nullptr)
        : Error(std::move(message.append(UNIQUE_POSTFIX)), std::move(innerException))
    {}

    static bool IsCriticalException(const std::exception_ptr& exception)
    {
        return MessageOf(exception).contains(UNIQUE_POSTFIX);
    }
};

}
