#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace App::LocalMeta
{

// A request that the rules don't allow: status 400 with this code and text. Whatever was changed for it until then is
// thrown away with the copy of the account. It is an everyday answer, and so no Error with a call stack.
class Refusal : public std::runtime_error
{
public:
    explicit Refusal(const std::string& message, std::uint32_t code = 1) : runtime_error(message), Code(code) {}

    std::uint32_t Code;
};

}
