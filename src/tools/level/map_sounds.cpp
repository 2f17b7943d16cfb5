#include "tools/level/map_sounds.h"

#include "tools/level/json_writing.h"

#include <map>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

using List = JsonValue::Array;
using Members = JsonValue::Object;

// Waves are heard from 15 units away, so at this distance from each other they never stop along a shore.
constexpr float ShoreStep = 16;

Members SoundAt(Vector2 point, std::string_view sound)
{
    return {{"use", "Battle/Ambience/" + std::string(sound)}, {"position", JsonOf(Vector3(point.x, 0, point.y))}};
}

// One in each square that has a shore, in the middle of what it has of it.
void AddShores(const Layout& layout, List& nodes)
{
    struct Shore
    {
        Vector2 Sum{0, 0};
        int Count = 0;
    };
    std::map<std::pair<int, int>, Shore> shores;

    layout.Land.Samples.ForEach([&](std::size_t sample, Vector2 point) {
        if (std::abs(layout.Land.Shore.Values[sample]) > Lattice::Step)
            return;
        const auto square = glm::floor(point / ShoreStep);
        auto& shore = shores[{int(square.y), int(square.x)}];
        shore.Sum += point;
        ++shore.Count;
    });
    for (auto& [square, shore] : shores)
        nodes.push_back(SoundAt(shore.Sum / float(shore.Count), "Shore"));
}

}

Members SoundsNode(const Layout& layout)
{
    List nodes{SoundAt(layout.Text.Centre, "Wind")};
    AddShores(layout, nodes);
    for (auto& piece : layout.Pieces)
        if (!piece.Kind->Sound.empty())
            nodes.push_back(SoundAt(piece.At, piece.Kind->Sound));
    return {{"name", "Sounds"}, {"children", std::move(nodes)}};
}

}
