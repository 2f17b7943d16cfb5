#pragma once

#include "tests/support/meta/meta_services.h"

namespace Mechanic::Meta::Testing
{

// Does what a screen would, as "wear leather_cap": mostly it publishes one message. commands.cpp lists them.
// An unknown command, and a name that fits nothing in the states, is an ArgumentError.
void RunCommand(MetaServices& services, std::string_view line);

}
