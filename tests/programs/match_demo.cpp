// Plays a match made of the game's content, and prints what one player's client holds of it, and what changes with each
// tick.
//
//   match_demo [--player 0..9] [--ticks COUNT] [--mode NAME] [--points LEAGUE-POINTS] [--seed NUMBER]
//   match_demo --crowded     what the snapshot of a crowded place takes

#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_config.h"
#include "core/basis/command_line_parser.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "preview/client.h"
#include "preview/match_world.h"
#include "preview/show.h"
#include "tests/programs/hunt/hunt.h"
#include "tests/support/content_demo.h"

#include <cstdio>

using namespace Lib::Engine;
using namespace Mechanic::Battle;
using Lib::Basis::CommandLineParser;
using Preview::Client;
using Preview::Hunt;

namespace
{

// Also the bound for --player; the usage text and the error message name 0 to 9 and must change
// with it.
constexpr int HumanCount = 10;

// The default is for an absent option. One that is given but isn't a number throws, so a typing
// error doesn't pass for the default.
int NumberOf(std::string_view option, int otherwise)
{
    auto text = CommandLineParser::GetArgumentValue(option);
    if (!text)
        return otherwise;
    if (auto number = TryParseInt<int>(*text))
        return *number;
    throw ArgumentError(Format("{0} needs a number, not {1}.", option, *text), std::string(option));
}

void PrintMatch(int player, int ticks)
{
    auto mode = CommandLineParser::GetArgumentValue("--mode").value_or("default");
    auto battle = Preview::AssignBattle(mode, NumberOf("--points", 0), HumanCount, mode == "squad" ? 3 : 1);
    std::printf("mode %s, scenario %s\n", battle->GetGameMode().MetaId.c_str(),
                battle->GetScenario().ScenarioName.c_str());

    // The match refers to the battle, so it is declared after it and destroyed before it.
    Hunt match(*battle);
    match.Fill();
    Client client;
    match.Connect(player, client);
    Preview::PrintTicks(client, ticks);
    // Comes after the ticks, so that their packets are in the client before the hash is asked for.
    std::printf("packet hash %08x\n", client.Hash());
}

// 8 humans, 15 boars and 20 loot items, all within sight of each other
void PrintCrowd()
{
    auto battle = Preview::AssignBattle("default", 0, 8, 1);
    Hunt match(*battle);
    const Vector2 place(600, 600);
    match.AddDeathZone(0);
    for (auto& [id, player] : battle->Players)
        match.AddHuman(id, place);
    match.AddActors("Boar", 15, place, 7);
    match.AddLoot(20, place, 7);

    Client client;
    match.Connect(0, client);
    // A frame without any time passing, then one tick; the traffic is taken after both.
    RunFrame(0);
    RunFrame(Clock::FixedStep());
    auto [packets, bytes] = client.TakeSnapshotTraffic();
    // Splits the number to set a comma: 12045 bytes become 12 and 045. The second part is padded
    // to three digits, and 950 bytes read 0,950.
    std::printf("%zu objects: %d packets and %zu,%03zu bytes\n", client.Sights().Count(), packets, bytes / 1000,
                bytes % 1000);
}

}

int main(int count, char** arguments)
{
    return RunContentDemo(count, arguments, [] {
        int player = NumberOf("--player", 0);
        // Checked before a battle is made, and with --crowded too, although that doesn't use the
        // number.
        if (player < 0 || player >= HumanCount)
            throw ArgumentError("--player needs a number from 0 to 9.", "--player");
        // Must come before the battle is made, so that its random choices follow from the seed. A
        // negative seed wraps around to a large number and is still repeatable.
        Random::Reseed(static_cast<std::uint64_t>(NumberOf("--seed", 1)));
        if (CommandLineParser::HasArgument("--crowded"))
            PrintCrowd();
        else
            PrintMatch(player, NumberOf("--ticks", 150));
        return true;
    });
}
