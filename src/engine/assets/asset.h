#pragma once

#include "engine/assets/object.h"

#include <string>
#include <utility>

namespace Lib::Engine
{

// The base of all data objects: authored in files or made at run time. Those from files live as long
// as the process, so they may point at each other with plain pointers, in circles too.
class Asset : public Object
{
public:
    Asset() = default;

    const std::string& Name() const override { return _name; }
    void SetName(std::string name) override { _name = std::move(name); }

    static void Describe(TypeBuilder<Asset>& type);

private:
    std::string _name;
};

}
