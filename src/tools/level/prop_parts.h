#pragma once

#include "engine/assets/content_build.h"
#include "engine/assets/json.h"
#include "tools/level/map_faults.h"
#include "tools/level/prop_table.h"

#include <map>

namespace App::Level
{

// The renderers of the props' blueprints, reduced to their looks and places.
struct PropParts
{
    struct Prototype
    {
        std::string Name;
        Lib::Engine::JsonValue::Array Components;
    };

    struct Part
    {
        std::string Node; // its name
        std::size_t Prototype;
        // in the prop
        Lib::Engine::Vector3 Position;
        Lib::Engine::Quaternion Rotation;
        Lib::Engine::Vector3 Scale;
    };

    // One for each mesh with its list of materials, and one for each material of particles.
    std::vector<Prototype> Prototypes;
    std::map<std::string, std::vector<Part>> Parts; // by the prop's name

    // It changes when they do.
    std::string Text;
};

// A prop without a blueprint has no parts; what is wrong in a blueprint the content step reports.
PropParts ReadPropParts(const PropTable& table, Lib::Engine::IContentFolder& source,
                        const Lib::Engine::ContentBuildOptions& options, MapFaults& faults);

}
