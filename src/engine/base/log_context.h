#pragma once

#include <string>

namespace Lib::Engine
{

// An object that a log entry can be about.
class ILogContext
{
public:
    virtual ~ILogContext() = default;

    // name and type, as "Star0 (SceneNode)"
    virtual std::string Text() const = 0;
};

}
