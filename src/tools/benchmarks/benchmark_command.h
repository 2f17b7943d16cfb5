#pragma once

#include "engine/device/graphics_mode.h"

#include <optional>
#include <string>

namespace App::Benchmarks
{

// `game -benchmark NAME`: opens the scene "Benchmarks/NAME", prints what its label says, and ends.
class BenchmarkCommand
{
public:
    static bool IsOnCommandLine();

    // None when the command line names no benchmark; standard error then lists them.
    static std::optional<BenchmarkCommand> FromCommandLine();

    Lib::Engine::GraphicsMode Graphics() const;

    // In place of the program's loop, once content has started. The exit code is 0 only for a run that came to its end.
    int Run() const;

private:
    explicit BenchmarkCommand(std::string name) : _name(std::move(name)) {}

    std::string _name;
};

}
