// Lets two fighters duel from recorded input alone, and prints each tick in which something happens.
//
//   duel_demo FILE [--picture OUT.png] [--second-world]
//   duel_demo --all     casts every ability at dummies in the open, behind a wall and behind a shield
//
// The picture shows the field from above: ways of fighters and shots, what a shape covered when it hit, and who was
// hit. With a second world the same duel runs once more beside it, some ticks behind. Run it where content/ lies. Ends
// with 1 when nobody dies, a hit lies outside of its shape, a way leads through a wall, or an error was logged.

#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "core/basis/command_line_parser.h"
#include "engine/base/format.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/support/arena.h"
#include "tests/support/chronicle.h"
#include "tests/support/content_demo.h"
#include "tests/support/proving_ground.h"
#include "tests/support/script.h"

#include <cstdio>
#include <map>

using namespace Lib::Engine;
using namespace Mechanic::Battle::Duels;
using ECS::Entity;
using Lib::Basis::CommandLineParser;
namespace Configs = Mechanic::Battle::Impl::Shared::Configs;

namespace
{

constexpr int FieldWidth = 24, FieldHeight = 16;
constexpr int TicksAfterLastEvent = 60;

// Walls around the field, and two inside.
std::vector<Points> BuildField()
{
    std::vector<Points> walls;
    auto build = [&](Vector2 from, Vector2 to) {
        Vector2 size = to - from, center = (from + to) / 2.0f;
        CollisionScene2D::Main().Create(Shape2D::Box(size), {center}, LayerHolder::STATIC_OBSTACLES_LAYER);
        walls.push_back(Placed(Rectangle(size), {center}));
    };
    build({0, 0}, {FieldWidth, 1});
    build({0, FieldHeight - 1}, {FieldWidth, FieldHeight});
    build({0, 1}, {1, FieldHeight - 1});
    build({FieldWidth - 1, 1}, {FieldWidth, FieldHeight - 1});
    build({11.8f, 1}, {12.2f, 5});
    build({11.8f, 11}, {12.2f, 15});
    return walls;
}

const Configs::PlayerClassConfig& FindClass(const std::string& name)
{
    for (auto& playerClass : Configs::GameConfigProvider::Instance().GetGameConfig().Classes->Classes)
        if (playerClass->Name() == name)
            return *playerClass;
    throw ArgumentError(Format("There is no class {0}.", name));
}

// One arena with the fighters of a script.
class Duel
{
public:
    Duel(const std::string& id, const std::vector<ScriptEvent>& events, const std::vector<Points>& walls)
        : _events(events),
          _arena(id),
          Chronicle(_arena, walls)
    {
        constexpr std::pair<Vector2, Colour> corners[] = {{{4, 8}, {200, 60, 40}}, {{20, 8}, {40, 90, 200}}};
        for (auto& event : _events)
        {
            if (_players.contains(event.Fighter))
                continue;
            if (_players.size() == std::size(corners))
                throw ArgumentError(Format("{0} is one too many for a duel.", event.Fighter));
            auto& [place, look] = corners[_players.size()];
            auto fighter = _arena.AddFighter(FindClass(event.Fighter), place);
            _players[event.Fighter].Fighter = fighter;
            Chronicle.Name(fighter, event.Fighter, look);
        }
    }

    // Before a tick. Returns what the players do.
    std::vector<std::string> Play(int tick)
    {
        std::vector<std::string> news;
        for (auto& event : _events)
            if (event.Tick == tick)
            {
                _players.at(event.Fighter).Phone.Handle(event);
                news.push_back(Describe(event));
            }
        for (auto& [name, player] : _players)
            _arena.Input(player.Fighter) = player.Phone.TakeRecord();
        return news;
    }

private:
    struct Player
    {
        Entity Fighter;
        Mechanic::Battle::Duels::Phone Phone;
    };

    static std::string Describe(const ScriptEvent& event)
    {
        using enum Mechanic::Inventory::Model::AbilityActionEventEnum;
        auto* verb = event.Event == Pressed ? "presses" : event.Event == Released ? "releases" : "cancels";
        auto direction = event.Direction ? Format(" towards {0}", TextOf(*event.Direction)) : "";
        return Format("{0} {1} {2}{3}", event.Fighter, verb, event.Action, direction);
    }

    const std::vector<ScriptEvent>& _events;
    Arena _arena;
    std::map<std::string, Player> _players;

public:
    Mechanic::Battle::Duels::Chronicle Chronicle;
};

bool PlayDuel(const std::string& path)
{
    auto events = ReadScript(path);
    auto walls = BuildField();
    Duel duel("1", events, walls);
    std::optional<Duel> other;
    if (CommandLineParser::HasArgument("--second-world"))
        other.emplace("2", events, walls);

    int end = 0;
    for (auto& event : events)
        end = std::max(end, event.Tick + TicksAfterLastEvent);
    RunFrame(0); // time only starts with the second frame
    for (int tick = 0; tick < end && !duel.Chronicle.HasSeenDeath(); ++tick)
    {
        auto news = duel.Play(tick);
        if (other)
            other->Play(tick - 7);
        RunFrame(Clock::FixedStep());
        for (auto& line : duel.Chronicle.TakeNews())
            news.push_back(line);
        for (auto& line : news)
            std::printf("%4d  %s\n", tick, line.c_str());
    }
    for (auto& fault : duel.Chronicle.Faults())
        std::printf("%s\n", fault.c_str());

    if (auto picture = CommandLineParser::GetArgumentValue("--picture"))
    {
        Picture field(FieldWidth, FieldHeight, 50, {236, 232, 220});
        duel.Chronicle.Draw(field);
        if (!field.Write(picture->c_str()))
            throw ArgumentError(Format("{0} can't be written.", *picture));
    }
    return duel.Chronicle.HasSeenDeath() && duel.Chronicle.Faults().empty();
}

}

int main(int count, char** arguments)
{
    if (count < 2)
    {
        std::fprintf(stderr, "usage: duel_demo FILE [--picture OUT.png] [--second-world]\n       duel_demo --all\n");
        return 2;
    }
    return RunContentDemo(count, arguments, [&] {
        if (!CommandLineParser::HasArgument("--all"))
            return PlayDuel(arguments[1]);

        int left = TryAllAbilities();
        std::printf("%d effect entities left\n", left);
        return left == 0;
    });
}
