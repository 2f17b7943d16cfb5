#pragma once

#include "tools/level/layout.h"

namespace App::Level
{

// What is kept of a map beside its files: enough to check it against the other content, which may change without it.
struct MapReport
{
    struct Body
    {
        std::string Entry;
        std::string Table;
        Vector2 At{0, 0};
        float Room = 0; // the largest radius that fits

        static void Describe(TypeBuilder<Body>& type);
    };

    struct Start
    {
        Vector2 At{0, 0};
        StartRing Ring{};

        static void Describe(TypeBuilder<Start>& type);
    };

    std::string Map;
    std::string Key; // of all that the files were made from
    std::vector<std::string> Files;
    std::vector<Body> Bodies;
    std::vector<Start> Starts;

    static MapReport Of(const Layout& layout);

    static void Describe(TypeBuilder<MapReport>& type);
};

struct Routes;

// For the map's author: counts, the hash, the longest detour and the emptiest spots.
std::string Summary(const std::string& map, const Layout& layout, const Routes& routes);

}
