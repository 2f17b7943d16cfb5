/*
 * Draws a match from above into a PNG. WriteMatchPicture picks a square of the battle plane,
 * either close around a given point or around all the walkable ground, and paints in layers, later
 * ones covering earlier: minimap, circles, paths and deaths, and, where asked for, present
 * entities and debug lines. Sheet takes world positions throughout and shifts them by its corner;
 * it also converts line widths from pixels to units.
 */
#include "tests/programs/match/match_picture.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "bots/goals/bot_goal.h"
#include "engine/base/folders.h"
#include "engine/base/format.h"
#include "engine/ecs/query.h"
#include "engine/render/png_file.h"
#include "engine_support/developer/fast_debug_line_drawer.h"
#include "tests/support/picture.h"

#include <algorithm>
#include <fstream>
#include <string>
#include <utility>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;

namespace
{

constexpr int PictureSize = 1600;
// in units
constexpr int CloseViewSize = 32;
constexpr float Margin = 12;
constexpr float MapSize = 1200;

constexpr Colour White{255, 255, 255};
constexpr Colour Black{0, 0, 0};
// Indexed by the number of Story::Cause, so the order has to match that enum.
constexpr Colour DeathColours[] = {{230, 30, 30}, {255, 160, 0}, {170, 60, 255}};

Colour ColourOf(Lib::Engine::Color color)
{
    // Cuts off the fraction, so 0.5 becomes 127. The parts have to lie between 0 and 1, as a
    // larger product wouldn't fit into a byte.
    auto byte = [](float part) { return static_cast<unsigned char>(part * 255); };
    return {byte(color.R), byte(color.G), byte(color.B)};
}

// A square of the battle plane. Widths of lines are in pixels.
class Sheet
{
public:
    // The scale is a whole number of pixels per unit: a view of 32 units gets 50 and fills all
    // 1600 pixels, one of 1000 gets 1 and is 1000 pixels wide. It never drops below 1, so a square
    // of more than 1600 units makes a larger picture.
    Sheet(Vector2 center, int size)
        : _corner(center - float(size) / 2),
          _scale(std::max(1, PictureSize / size)),
          _picture(size, size, _scale, Black)
    {}

    void PaintMap(const Lib::Engine::PngPicture& minimap)
    {
        _picture.Paint([&](Vector2 place, Colour) {
            // The upper bound stays just below 1, because a share of 1 would index a row or column
            // past the end. With 1000 columns, 0.9999 still gives column 999. Places outside the
            // map repeat its edge.
            auto share = glm::clamp((_corner + place) / MapSize, 0.0f, 0.9999f);
            auto index = std::size_t(share.y * float(minimap.Height)) * std::size_t(minimap.Width) +
                         std::size_t(share.x * float(minimap.Width));
            // darker, so that lines stand out
            auto part = [&](std::size_t i) {
                // Each pixel takes four bytes, of which the first three are used. The product is
                // computed as int, so it doesn't overflow: 200 becomes 150.
                return static_cast<unsigned char>(minimap.Pixels[4 * index + i] * 3 / 4);
            };
            return Colour{part(0), part(1), part(2)};
        });
    }

    void Line(Vector2 from, Vector2 to, Colour colour, float width)
    {
        _picture.Line(from - _corner, to - _corner, colour, width / float(_scale));
    }

    void Ring(Vector2 center, float radius, Colour colour)
    {
        _picture.Outline(Placed(::Ring(0, 2 * Pi, radius, 240), {center - _corner, 0}), colour, 2.5f / float(_scale));
    }

    void Disc(Vector2 center, float radius, Colour colour)
    {
        _picture.Fill(Placed(Circle(radius), {center - _corner, 0}), colour);
    }

    void Cross(Vector2 center, Colour colour)
    {
        // Seven pixels along each axis at any scale; with 50 pixels per unit that is 0.14 units.
        float arm = 7 / float(_scale);
        // Both black strokes come first and wider, leaving a dark rim around the coloured ones.
        for (auto [ink, width] : {std::pair(Black, 7.0f), {colour, 3.5f}})
            for (auto way : {Vector2(arm, arm), Vector2(arm, -arm)})
                Line(center - way, center + way, ink, width);
    }

    bool Write(const std::string& path) const { return _picture.Write(path.c_str()); }

private:
    Vector2 _corner;
    int _scale;
    Picture _picture;
};

// as the level tool has drawn it
Lib::Engine::PngPicture ReadMinimap(const std::string& map)
{
    auto path =
        Lib::Engine::CurrentFolders().Content / Lib::Engine::Format("Cache/Maps/{0}/Levels/{0}/Minimap.png.kept", map);
    std::ifstream file(path, std::ios::binary);
    return Lib::Engine::ReadPng(std::string(std::istreambuf_iterator(file), {}));
}

// all the ground on which somebody can stand
Sheet WholeMap(const Lib::Engine::Pathfinding::BakedGraphProvider& graph)
{
    // The bounds start the wrong way round, so that the first traversable place sets both.
    Vector2 lower(MapSize, MapSize), upper(0, 0);
    for (float x = 0; x < MapSize; x += 2)
        for (float y = 0; y < MapSize; y += 2)
            if (Vector2 place(x, y); graph.IsTraversable(place))
            {
                lower = glm::min(lower, place);
                upper = glm::max(upper, place);
            }
    // The longer side decides, so the square holds all of the ground: 900 by 1000 units give 1024,
    // with the margin on both sides.
    return {(lower + upper) / 2.0f, int(std::max(upper.x - lower.x, upper.y - lower.y) + 2 * Margin)};
}

Colour ColourOf(const Impl::Server::Bots::BotGoal* goal)
{
    // by how a goal's name begins
    constexpr std::pair<std::string_view, Colour> colours[] = {
        {"FightPlayer", {255, 40, 40}},  {"Shoot", {255, 40, 40}},   {"FightWhen", {255, 40, 40}},
        {"Help", {255, 40, 40}},         {"Fight", {255, 150, 0}},   {"Hunt", {255, 150, 0}},
        {"Join", {255, 150, 0}},         {"Take", {255, 255, 0}},    {"Open", {255, 255, 0}},
        {"Flee", {0, 255, 255}},         {"Recover", {0, 255, 90}},  {"Raise", {0, 255, 90}},
        {"ReachSafety", {200, 80, 255}}, {"Follow", {70, 110, 255}}, {"MoveAlong", {70, 110, 255}},
    };
    // The first match wins, which is why the longer beginnings "FightPlayer" and "FightWhen" have
    // to stand before "Fight". No goal, or an unlisted one, gives the grey below.
    for (auto& [start, colour] : colours)
        if (goal && goal->Name().starts_with(start))
            return colour;
    return {215, 215, 215};
}

// Thin lines are the ways in the astral world.
void DrawLives(Sheet& sheet, const Story& story)
{
    // Each stretch takes the colour of the goal at its end, so Goals needs an entry for each point
    // of the path. Paths of fewer than two points draw nothing.
    for (auto& life : story.Lives())
        for (std::size_t i = 1; i < life.Path.size(); ++i)
            sheet.Line(life.Path[i - 1], life.Path[i], ColourOf(life.Goals[i]), i < life.AstralSteps ? 0.8f : 2);
    // A second pass, so that no path covers a cross. A dead fighter must have at least one point
    // in his path.
    for (auto& life : story.Lives())
        if (life.IsDead)
            sheet.Cross(life.Path.back(), DeathColours[int(life.FallCause)]);
}

template <class... Kind>
void DrawAll(Sheet& sheet, ECS::EntityManager& entities, Colour colour)
{
    ECS::Query query = entities.MakeQuery().All<Space::TransformComponent, Kind...>().template None<Stats::TagDead>();
    query.ForEach([&](Entity entity, Space::TransformComponent& transform) {
        // What has no collider radius still gets a small dot.
        auto* radius = entities.Find<ColliderRadius>(entity);
        sheet.Disc(transform.Position, radius ? radius->Value : 0.2f, colour);
    });
}

}

bool WriteMatchPicture(const MatchOptions& options, Match& match, const Story& story)
{
    auto sheet = options.Around ? Sheet(*options.Around, CloseViewSize) : WholeMap(match.Graph());
    sheet.PaintMap(ReadMinimap(options.Map));

    for (auto& stage : story.Stages())
        sheet.Ring(stage.Center, stage.Radius, White);
    DrawLives(sheet, story);

    if (options.Around)
    {
        // Players come last and so stay visible on top of loot, chests and monsters.
        auto& entities = match.Battle().Entities();
        DrawAll<Loot::LootComponent>(sheet, entities, White);
        DrawAll<Mob::TagChest>(sheet, entities, {220, 180, 60});
        DrawAll<Mob::TagMonster>(sheet, entities, {150, 40, 40});
        DrawAll<Snapshot::TagPlayer>(sheet, entities, {40, 90, 220});
    }

    if (options.Shown)
        Lib::Engine::FastDebugLineDrawer::Instance().ForEachLine([&](auto& line) {
            // Debug lines have three dimensions; the height y is dropped and z becomes the
            // picture's second axis.
            sheet.Line({line.Start.x, line.Start.z}, {line.End.x, line.End.z}, ColourOf(line.Color), 1.5f);
        });
    // The file name is read unchecked, so the options must hold one.
    return sheet.Write(*options.PictureFile);
}

}
