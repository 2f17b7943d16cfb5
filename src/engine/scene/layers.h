#pragma once

#include "engine/assets/asset.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class AssetStore;

// content/Project.asset: what all content shares.
class ProjectSettings : public Asset
{
public:
    // By number, at most 32; an empty name is a free layer.
    std::vector<std::string> Layers{"Default"};

    static void Describe(TypeBuilder<ProjectSettings>& type);
};

// To be set before nodes are read. Until then only "Default" has a name.
void SetLayerNames(const ProjectSettings& settings);

// Sets those of the content's file Project; an error entry when it has none.
void LoadLayerNames(AssetStore& store);

// -1 for a name that the project lacks
int LayerNumber(std::string_view name);
const std::string& LayerName(int number);

// One bit per layer; missing ones add none.
std::uint32_t LayerMask(std::initializer_list<std::string_view> names);

}
