#include "tests/programs/player/programs.h"

#include "engine/assets/json.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/text.h"
#include "tests/programs/player/walk.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <netinet/in.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

constexpr int lifelineFile = 3;
constexpr auto withKeeper = R"(( (trap '' TERM; read -r _ <&3; kill -KILL 0) & ); exec env "$@" 3<&-)";

// The variables lie over our own. They travel in the environment, where other users can't read a token.
int Spawn(std::vector<std::string> command, std::vector<std::string> variables, const std::string& log, int lifeline)
{
    command.insert(command.begin(), {"sh", "-c", withKeeper, "sh"});
    for (auto** own = environ; *own; ++own)
    {
        const std::string_view name(*own, std::strcspn(*own, "=") + 1);
        if (std::ranges::none_of(variables, [&](auto& variable) { return variable.starts_with(name); }))
            variables.push_back(*own);
    }

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
    posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
    posix_spawn_file_actions_adddup2(&files, lifeline, lifelineFile);
    posix_spawn_file_actions_addclosefrom_np(&files, lifelineFile + 1);

    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETPGROUP);

    pid_t id = 0;
    const int failure =
        posix_spawn(&id, "/bin/sh", &files, &attributes, PointersTo(command).data(), PointersTo(variables).data());
    posix_spawn_file_actions_destroy(&files);
    posix_spawnattr_destroy(&attributes);
    if (failure != 0)
        Fail(fmt::format("no process can be started: {}", std::strerror(failure)));
    return id;
}

// Of the console's "[Error] text", and of a battle server's lines of JSON.
std::optional<std::string> ErrorIn(std::string_view line)
{
    for (std::string level : {"Error", "Assert", "Exception"})
    {
        if (line.starts_with("[" + level + "] "))
            return std::string(line.substr(level.size() + 3));
        if (line.starts_with(R"({"logLevel":")" + level + '"'))
        {
            const auto entry = ParseJson(line);
            const auto* message = entry.Find("message");
            return message && message->AsText() ? *message->AsText() : std::string(line);
        }
    }
    return std::nullopt;
}

// -1 where somebody else has the address.
template <class Address>
int Bound(int family, int kind, const Address& address)
{
    const int file = socket(family, kind | SOCK_CLOEXEC, 0);
    if (bind(file, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0)
        return file;
    close(file);
    return -1;
}

bool AreFree(int firstPort)
{
    for (int port = firstPort; port < firstPort + Setting::Ports; ++port)
        for (int kind : {SOCK_STREAM, SOCK_DGRAM})
        {
            sockaddr_in address{};
            address.sin_family = AF_INET;
            address.sin_port = htons(std::uint16_t(port));
            const int file = Bound(AF_INET, kind, address);
            if (file < 0)
                return false;
            close(file);
        }
    return true;
}

}

std::vector<char*> PointersTo(std::vector<std::string>& words)
{
    std::vector<char*> pointers;
    for (auto& word : words)
        pointers.push_back(word.data());
    pointers.push_back(nullptr);
    return pointers;
}

Program& Programs::Start(const std::string& name, std::vector<std::string> command, std::vector<std::string> variables)
{
    if (IsRunning(name))
        Fail(name + " runs already");
    if (int ends[2]; _setting.LifelineHeld < 0 && pipe2(ends, O_CLOEXEC) == 0)
    {
        _setting.LifelineWatched = ends[0];
        _setting.LifelineHeld = ends[1];
    }

    std::filesystem::remove_all(FolderOf(name));
    return Launch(name, std::move(command), std::move(variables));
}

Program& Programs::Launch(const std::string& name, std::vector<std::string> command, std::vector<std::string> variables)
{
    const auto folder = FolderOf(name);
    Files::CreateFolder(folder);
    variables.insert(variables.end(), {
                                          "PLATFORM_KIND=standalone",
                                          "XDG_DATA_HOME=" + (folder / "data").string(),
                                          "XDG_CACHE_HOME=" + (folder / "cache").string(),
                                          "BATTLE_SERVER_AUTH_TOKEN=" + _setting.ServerToken,
                                          "WORK_FOLDER=" + _setting.WorkFolder().string(),
                                          fmt::format("META_PORT={}", _setting.MetaPort()),
                                          fmt::format("BATTLE_PORT={}", _setting.BattlePort()),
                                          fmt::format("SPARE_PORT={}", _setting.SparePort()),
                                          fmt::format("LINE_PORT={}", _setting.LinePort()),
                                      });
    const int id = Spawn(command, std::move(variables), LogFile(name), _setting.LifelineWatched);
    return _setting.Programs.emplace_back(name, std::move(command), id);
}

void Programs::RunToEnd(const std::string& name, std::vector<std::string> command)
{
    const auto program = Start(name, std::move(command));
    _setting.Programs.pop_back();
    int status = 0;
    waitpid(program.Id, &status, 0);
    kill(-program.Id, SIGKILL);
    if (status != 0)
        Fail(DescribeEnd(program, status));
}

bool Programs::IsRunning(std::string_view name) const
{
    return std::ranges::find(_setting.Programs, name, &Program::Name) != _setting.Programs.end();
}

bool Programs::HasPlayers() const { return std::ranges::any_of(_setting.Programs, &Program::IsPlayer); }

std::string Programs::LogOf(const std::string& name) const { return Files::ReadText(LogFile(name)); }

void Programs::AskToEnd(const std::string& name)
{
    const auto program = std::ranges::find(_setting.Programs, name, &Program::Name);
    if (program == _setting.Programs.end())
        Fail("no program \"" + name + "\" is running");
    _askedToEnd = name;
    kill(-program->Id, SIGTERM);
}

void Programs::Kill(const std::string& name)
{
    const auto program = std::ranges::find(_setting.Programs, name, &Program::Name);
    if (program == _setting.Programs.end())
        Fail("no program \"" + name + "\" is running");
    kill(-program->Id, SIGKILL);
    waitpid(program->Id, nullptr, 0);
    _setting.Programs.erase(program);
}

bool Programs::IsStopped(const std::string& name) const
{
    const auto program = std::ranges::find(_setting.Programs, name, &Program::Name);
    siginfo_t news{};
    return program != _setting.Programs.end() &&
           waitid(P_PID, id_t(program->Id), &news, WSTOPPED | WNOHANG | WNOWAIT) == 0 && news.si_pid == program->Id;
}

void Programs::Continue(const std::string& name) const
{
    if (const auto program = std::ranges::find(_setting.Programs, name, &Program::Name);
        program != _setting.Programs.end())
        kill(program->Id, SIGCONT);
}

void Programs::KillAndStartAgain(const std::string& name)
{
    const auto program = std::ranges::find(_setting.Programs, name, &Program::Name);
    if (program == _setting.Programs.end())
        Fail("no program \"" + name + "\" is running");
    auto command = program->Command;
    Kill(name);
    Launch(name, std::move(command), {});
}

void Programs::KillAll()
{
    for (auto& program : std::exchange(_setting.Programs, {}))
    {
        kill(-program.Id, SIGKILL);
        waitpid(program.Id, nullptr, 0);
    }
}

std::vector<std::string> Programs::TakeErrors()
{
    std::vector<std::string> errors;
    for (auto program = _setting.Programs.begin(); program != _setting.Programs.end();)
    {
        // asked first, so that its last lines are read
        int status = 0;
        const bool hasEnded = waitpid(program->Id, &status, WNOHANG) == program->Id;
        if (!program->IsPlayer)
            ReadErrors(*program, errors);
        if (!hasEnded)
        {
            ++program;
            continue;
        }

        kill(-program->Id, SIGKILL);
        const bool wasAsked = program->Name == _askedToEnd;
        if (wasAsked)
            _askedToEnd.clear();
        const bool hasObeyed =
            wasAsked && (WIFSIGNALED(status) ? WTERMSIG(status) : WEXITSTATUS(status) - 128) == SIGTERM;
        if (status != 0 && !hasObeyed)
            errors.push_back(DescribeEnd(*program, status));
        program = _setting.Programs.erase(program);
    }
    return errors;
}

void Programs::ReadErrors(Program& program, std::vector<std::string>& errors) const
{
    std::ifstream log(LogFile(program.Name));
    log.seekg(program.ReadBytes);

    // a line without its end is still being written
    for (std::string line; std::getline(log, line) && !log.eof();)
    {
        program.ReadBytes += std::ssize(line) + 1;
        if (auto error = ErrorIn(Trim(line)))
            errors.push_back(program.Name + " logs an error: " + *error);
    }
}

std::string Programs::DescribeEnd(const Program& program, int status) const
{
    constexpr std::ptrdiff_t shownLines = 5;

    const auto log = LogOf(program.Name);
    auto lines = Split(Trim(log), '\n');
    lines.erase(lines.begin(), lines.end() - std::min(std::ssize(lines), shownLines));
    return fmt::format("{} has ended {}. The end of {}:\n    {}", program.Name,
                       WIFSIGNALED(status) ? fmt::format("by signal {}", WTERMSIG(status))
                                           : fmt::format("with code {}", WEXITSTATUS(status)),
                       LogFile(program.Name).string(), fmt::join(lines, "\n    "));
}

// Servers may come late and come again, so the ports lie below those that the system hands out by itself. Players tell
// each other of theirs by a socket's name, which goes with its process.
void ClaimPorts(Setting& setting)
{
    constexpr int lowest = 20000, groups = 3000;
    for (int attempt = 0; attempt < groups; ++attempt)
    {
        setting.FirstPort = lowest + (getpid() + attempt) % groups * Setting::Ports;
        sockaddr_un name{};
        name.sun_family = AF_UNIX;
        fmt::format_to(name.sun_path + 1, "player-ports-{}", setting.FirstPort);

        setting.PortClaim = Bound(AF_UNIX, SOCK_STREAM, name);
        if (setting.PortClaim < 0)
            continue;
        if (AreFree(setting.FirstPort))
            return;
        close(setting.PortClaim);
    }
    Fail("there are no free ports");
}

void ReplaceProcess(const Setting& setting)
{
    for (auto& entry : std::filesystem::directory_iterator("/proc/self/fd"))
    {
        const int file = ParseInt<int>(entry.path().filename().string());
        const bool isKept = file <= STDERR_FILENO || file == setting.PortClaim || file == setting.LifelineHeld ||
                            file == setting.LifelineWatched;
        fcntl(file, F_SETFD, isKept ? 0 : FD_CLOEXEC);
    }
    std::fflush(nullptr);
    setenv(Setting::Variable, setting.ToText().c_str(), true);
    execl(OwnProgram().c_str(), OwnProgram().c_str(), setting.WalkFile.c_str(), nullptr);
    Fail(fmt::format("no new process can be started: {}", std::strerror(errno)));
}

}
