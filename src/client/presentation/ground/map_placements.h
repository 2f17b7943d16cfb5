#pragma once

#include "engine/assets/asset.h"
#include "engine/base/vectors.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace App::Client::Battle::Graphics
{

// Where the level tool puts what only a client needs of a map. The map's scene refers to none of it, so that a server
// loads none of it.
struct MapAddresses
{
    static std::string Placements(std::string_view map) { return Of(map, "Placements"); }
    static std::string Terrain(std::string_view map) { return Of(map, "Terrain"); }

    // the whole world, north up
    static std::string Minimap(std::string_view map) { return Of(map, "Minimap"); }

    static std::string Of(std::string_view map, std::string_view part);
};

// What is to be drawn where on a map.
class MapPlacements : public Lib::Engine::Asset
{
public:
    struct Placement
    {
        std::string Blueprint; // its address
        Lib::Engine::Vector3 Position{0, 0, 0};
        float Yaw = 0; // degrees
        float Scale = 1;

        // its view's index in BuildingView::GetAllBuildingsWithPersistentOrder; 0 for a prop
        std::uint16_t Building = 0;

        static void Describe(Lib::Engine::TypeBuilder<Placement>& type);
    };

    // the terrain's south-west corner
    Lib::Engine::Vector3 TerrainPosition{0, 0, 0};

    std::vector<Placement> Placements;

    static void Describe(Lib::Engine::TypeBuilder<MapPlacements>& type);
};

}
