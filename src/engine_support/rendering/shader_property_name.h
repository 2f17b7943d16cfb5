#pragma once

#include "engine/describe/forward.h"

#include <optional>
#include <string>
#include <utility>

namespace Lib::Engine
{

// The authored name of a shader's value, with its number looked up at first use.
class ShaderPropertyName
{
public:
    ShaderPropertyName() = default;
    explicit ShaderPropertyName(std::string name) : _name(std::move(name)) {}

    int Id() const;

    static void Describe(TypeBuilder<ShaderPropertyName>& type);

private:
    void ForgetId() { _id.reset(); }

    std::string _name;
    mutable std::optional<int> _id;
};

}
