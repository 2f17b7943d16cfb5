#pragma once

#include <optional>
#include <string>

namespace Lib::Engine::UI::Routing
{

// Keeps why a route was taken, for the screen at its end to report.
class IReasonHolder
{
public:
    virtual ~IReasonHolder() = default;

    virtual std::optional<std::string> Reason() const = 0;
    virtual void SetReason(std::optional<std::string> reason) = 0;
};

}
