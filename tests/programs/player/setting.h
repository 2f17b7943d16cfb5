#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <vector>

namespace Walks
{

// A program that the walk has started, and that hasn't ended yet.
struct Program
{
    std::string Name;
    std::vector<std::string> Command;
    int Id = 0;                 // of its process, and of that one's group
    std::int64_t ReadBytes = 0; // of its log
    bool IsPlayer = false;      // it judges its own errors
};

// All that a walk keeps when the client is restarted, which replaces the process.
struct Setting
{
    std::string WalkFile;
    std::string OutFolder;
    bool UsesMouse = false;
    bool HasWindow = false; // of 1280 x 720, on the display
    bool IsGuest = false;   // a second player, on the servers of the first
    std::string Absent;     // this one stays where the stage first put him

    // the device
    int Width = 1920;
    int Height = 1080;
    int Notch = 0;
    std::string Language = "English";
    std::int64_t CalendarShift = 0; // seconds
    std::string DeviceGuid;         // of a fixture's account
    bool HasPhoneServices = false;
    bool IsWebBuild = false;

    // the company
    int FirstPort = 0;
    std::string ServerToken;
    std::vector<Program> Programs;

    // open files
    int PortClaim = -1;
    int LifelineHeld = -1;
    int LifelineWatched = -1;

    // indexes of steps
    int NextStep = 0;
    int OpeningStep = -1;
    std::vector<int> ErrorsThatCame;

    std::string Trouble; // that the line shall make, where a walk leaves that open

    // a monkey's
    int Seed = 1;
    int ActionsDone = 0;
    int Kills = 0;

    int MetaPort() const { return FirstPort; }
    int BattlePort() const { return FirstPort + 1; }
    int SparePort() const { return FirstPort + 2; }
    int LinePort() const { return FirstPort + 3; }
    static constexpr int Ports = 4;

    // The data folders and logs of all that take part. It is emptied when the walk begins.
    std::filesystem::path WorkFolder() const { return std::filesystem::absolute(OutFolder) / "player-files"; }
    std::filesystem::path WebFolder() const { return WorkFolder() / "web"; } // of "do web"

    // A player hands it to the next one in this variable of the environment.
    static constexpr const char* Variable = "PLAYER_SETTING";
    std::string ToText() const;
    static Setting FromText(const std::string& text);

    // Wrong ones are an ArgumentError.
    static Setting FromArguments(std::span<const char* const> arguments);
};

// The folder of the game's programs.
std::filesystem::path BuildFolder();
std::filesystem::path OwnProgram();

}
