#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic
{

// The A/B flags of this process. They decide which variants of configs are in use. Main thread only.
struct ABConfigContext
{
    // Changes with the flags, so that who keeps a choice knows when to choose again. Never 0.
    static std::int32_t Version() { return _version; }

    // in the order received
    static const std::vector<std::string>& Flags() { return _flags; }

    // none, as at the start
    static void StaticInit();

    static void SetClientFlags(std::vector<std::string> flags);

    // In a process that also runs the client its flags stay; those that the client lacks are logged.
    static void SetServerFlags(std::vector<std::string> flags);

private:
    static inline std::int32_t _version = 1;
    static inline std::vector<std::string> _flags;
};

}
