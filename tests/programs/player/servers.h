#pragma once

#include "engine/net/http_message.h"
#include "tests/programs/player/walk.h"

#include <cstdint>

// How a walk starts the game's servers, and what it says to them. The variables PLAYER_META_SERVER and
// PLAYER_BATTLE_SERVER name programs to run in their place.

namespace Walks
{

// tests/meta/NAME.json, or a path
std::filesystem::path FixtureFile(const std::string& name);

// An unknown account is a FormatError.
std::string DeviceGuidOf(const std::filesystem::path& fixture, const std::string& account);

// Both return when the server is ready. A second player starts none: he uses those of the first.
void StartMetaServer(Player& player, const std::filesystem::path& fixture, std::vector<std::string> switches);
void StartBattleServer(Player& player, std::vector<std::string> switches);

// Tells the line between the client and its servers what trouble to make from now on, as tests/programs/line.py lists
// it: "delay=0.1 fault=500:store/purchase". The first time it also starts the line, for a client that starts later.
void ChangeLine(Player& player, const std::string& trouble);

// as after a crash, with what it has stored
void RestartServer(Player& player, const std::string& name);

// It is named after its file, and writes into a folder of that name.
void StartSecondPlayer(Player& player, const std::filesystem::path& walk);

// Returns when it has ended.
void StopProgram(Player& player, const std::string& name);

// The switches with the walk's ports in place of $META_PORT, $BATTLE_PORT and $SPARE_PORT, and with the address of its
// meta server unless they name another.
std::vector<std::string> GameSwitches(const Player& player, std::vector<std::string> switches);

// Runs frames until the answer is there. Fails without one.
Lib::Engine::HttpResponse SendToMetaServer(Player& player, Lib::Engine::HttpMethod method, const std::string& path,
                                           const std::string& token, std::string body);

// with the battle servers' token
Lib::Engine::HttpResponse PostToMetaServer(Player& player, const std::string& path, std::string body);

// Within that time it stops as soon as it has booked a request to such a path, and owes the answer.
void StopMetaServerAfter(Player& player, std::string_view partOfPath, int seconds);

// of the client, and of the meta server
void MoveCalendar(Player& player, std::int64_t seconds);

}
