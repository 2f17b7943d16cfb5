/*
 * Holds the project's layer names in one table of 32, where the index is the layer's number, and
 * turns names into numbers and bit masks. LoadLayerNames fills the table from the settings asset
 * through SetLayerNames. Lookups read what the table holds at that moment, so masks made earlier
 * do not follow a change. The Describe functions list the stored fields of the settings.
 */
#include "engine/scene/layers.h"

#include "engine/assets/asset_store.h"
#include "engine/base/checked.h"
#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <array>

namespace Lib::Engine
{

static std::array<std::string, 32>& Names()
{
    static auto& names = *new std::array<std::string, 32>{"Default"};
    return names;
}

void CollisionSettings::Exception::Describe(TypeBuilder<Exception>& type)
{
    type.Name("CollisionException");
    type.Define({FIELD(Layer), FIELD(CollidesOnlyWith)});
}

void CollisionSettings::Describe(TypeBuilder<CollisionSettings>& type)
{
    type.Define({FIELD(Exceptions), FIELD(ContactOffset)});
}

void ProjectSettings::Describe(TypeBuilder<ProjectSettings>& type)
{
    type.Define<Asset>({FIELD(Layers), FIELD(Collisions)});
}

void SetLayerNames(const std::vector<std::string>& layers)
{
    auto& names = Names();
    if (layers.size() > names.size())
        EngineLog::Error("{0} layers are named, but there are only {1}.", layers.size(), names.size());
    // Emptied first, so that a shorter list leaves no old names behind. Of 40 names the first 32
    // are taken.
    names = {};
    std::copy_n(layers.begin(), std::min(layers.size(), names.size()), names.begin());
}

void LoadLayerNames(AssetStore& store)
{
    if (auto* settings = store.Load<ProjectSettings>("Project"))
        SetLayerNames(settings->Layers);
    else
        EngineLog::Error("The content has no Project.asset with the names of the layers.");
}

int LayerNumber(std::string_view name)
{
    auto& names = Names();
    auto found = std::ranges::find(names, name);
    // Free layers have empty names, so an empty name would otherwise find the first of them.
    return name.empty() || found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

const std::string& LayerName(int number) { return At(Names(), number); }

std::uint32_t LayerMask(std::initializer_list<std::string_view> names)
{
    // Names of layers 0 and 3 give 1 | 8 = 9.
    std::uint32_t mask = 0;
    for (auto name : names)
        if (auto number = LayerNumber(name); number >= 0)
            mask |= 1u << number;
    return mask;
}

}
