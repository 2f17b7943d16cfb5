#include "engine/base/error_message.h"

namespace Lib::Engine
{

std::string MessageOf(const std::exception_ptr& error)
{
    if (!error)
        return {};
    try
    {
        std::rethrow_exception(error);
    }
    catch (const std::exception& known)
    {
        return known.what();
    }
    catch (...)
    {
        return "an unknown error";
    }
}

}
