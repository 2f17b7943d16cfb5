#pragma once

#include <string>
#include <string_view>

namespace App::Client::Battle::Graphics
{

// Where the level tool puts what only a client needs of a map. The map's scene refers to none of it, so that a server
// loads none of it.
struct MapAddresses
{
    // a blueprint with ground, water, props and buildings
    static std::string Scenery(std::string_view map) { return Of(map, "Scenery"); }
    static std::string Terrain(std::string_view map) { return Of(map, "Terrain"); }
    // the whole world, north up
    static std::string Minimap(std::string_view map) { return Of(map, "Minimap"); }

    static std::string Of(std::string_view map, std::string_view part);
};

}
