#pragma once

#include "tests/programs/player/setting.h"

#include <string_view>

namespace Walks
{

// The other processes of a walk. Each has a process group, data folders and a log of its own.
//
// None outlives the player, however he ends: in each group a shell waits on a pipe whose other end only the player
// holds, and kills the group when that closes.
class Programs
{
public:
    explicit Programs(Setting& setting) : _setting(setting) {}

    // `variables` are "NAME=value", beside those that all get.
    Program& Start(const std::string& name, std::vector<std::string> command, std::vector<std::string> variables = {});

    // No frame runs meanwhile. Fails unless it ends with code 0.
    void RunToEnd(const std::string& name, std::vector<std::string> command);

    bool IsRunning(std::string_view name) const;
    bool HasPlayers() const;

    std::filesystem::path FolderOf(const std::string& name) const { return _setting.WorkFolder() / name; }
    std::string LogOf(const std::string& name) const;

    // A program that ends by this signal has done nothing wrong.
    void AskToEnd(const std::string& name);
    void KillAll();

    // as a crash would, but it is no failure
    void Kill(const std::string& name);

    // by SIGSTOP; it may go on
    bool IsStopped(const std::string& name) const;
    void Continue(const std::string& name) const;

    // With what it has stored. No frame runs meanwhile, and it isn't ready yet.
    void KillAndStartAgain(const std::string& name);

    // What they have logged as errors since the last call, and who has ended badly.
    std::vector<std::string> TakeErrors();

private:
    Program& Launch(const std::string& name, std::vector<std::string> command, std::vector<std::string> variables);
    std::filesystem::path LogFile(const std::string& name) const { return _setting.WorkFolder() / (name + ".log"); }
    void ReadErrors(Program& program, std::vector<std::string>& errors) const;
    std::string DescribeEnd(const Program& program, int status) const;

    Setting& _setting;
    std::string _askedToEnd;
};

// A command line as C takes it, with none at its end.
std::vector<char*> PointersTo(std::vector<std::string>& words);

// Finds free ports, which no other player takes while this one lives.
void ClaimPorts(Setting& setting);

// Goes on as a new process that has the same programs, and none of this one's other files and sockets.
[[noreturn]] void ReplaceProcess(const Setting& setting);

}
