#pragma once

#include "engine/assets/asset.h"

#include <array>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace Lib::Engine
{

// content/Project.asset: what all content shares.
class ProjectSettings : public Asset
{
public:
    // By number; an empty name is a free layer.
    std::array<std::string, 32> Layers{"Default"};

    static void Describe(TypeBuilder<ProjectSettings>& type);
};

// To be set before nodes are read. Until then only "Default" has a name.
void SetLayerNames(const ProjectSettings& settings);

// -1 for a name that the project lacks
int LayerNumber(std::string_view name);
const std::string& LayerName(int number);

// One bit per layer; missing ones add none.
std::uint32_t LayerMask(std::initializer_list<std::string_view> names);

}
