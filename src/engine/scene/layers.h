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

// Which layers' colliders meet each other: all but these exceptions.
struct CollisionSettings
{
    struct Exception
    {
        std::string Layer;
        std::vector<std::string> CollidesOnlyWith;

        static void Describe(TypeBuilder<Exception>& type);
    };

    std::vector<Exception> Exceptions;

    // how deep two colliders may lean into each other without counting as stuck
    float ContactOffset = 0.01f;

    static void Describe(TypeBuilder<CollisionSettings>& type);
};

// content/Project.asset: what all content shares.
class ProjectSettings : public Asset
{
public:
    // By number, at most 32; an empty name is a free layer.
    std::vector<std::string> Layers{"Default"};

    CollisionSettings Collisions;

    static void Describe(TypeBuilder<ProjectSettings>& type);
};

// By number, as in ProjectSettings. To be set before nodes are read; until then only "Default" has a name.
void SetLayerNames(const std::vector<std::string>& layers);

// Sets those of the content's file Project; an error entry when it has none.
void LoadLayerNames(AssetStore& store);

// -1 for a name that the project lacks
int LayerNumber(std::string_view name);
const std::string& LayerName(int number);

// One bit per layer; missing ones add none.
std::uint32_t LayerMask(std::initializer_list<std::string_view> names);

}
