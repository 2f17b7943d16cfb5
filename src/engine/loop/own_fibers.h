#pragma once

#include "engine/loop/fiber.h"

namespace Lib::Engine
{

// The host of a plain object's fibers. As its last member it stops them before any other member ends.
class OwnFibers final : public FiberHost
{
public:
    bool CanRunFibers() const override { return true; }
};

}
