/*
 * Declares the log line for a message that could not be mapped.
 */
#pragma once

#include <string_view>

namespace Lib::Struct
{

class MapException;

}

namespace Lib::Net
{

void LogSkippedMessage(std::string_view tag, const Struct::MapException& error);

}
