#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Walks
{

class Player;

// The game inside this process: a phone without a display, unless the setting asks for a window. It starts with the
// first thing that is opened, so that a walk can prepare servers and device before.
class Client
{
public:
    static constexpr int LargestSide = 8192;

    explicit Client(Player& player);
    ~Client();

    // Otherwise its wish to quit is an error.
    bool MayQuit = false;

    bool IsRunning() const { return _isRunning; }

    // One blueprint or scene, in place of what was open.
    void Open(const std::string& address);

    // As the game starts, with this command line.
    void Boot(std::vector<std::string> switches);

    // As when a player closes the game.
    void Quit();

    void RunFrame(double seconds);

    // After the setting has changed.
    void FollowScreen();
    void FollowLanguage();
    void FollowAccount();

    // What it has logged as errors since the last call, the translations that it has missed, and its wish to quit.
    std::vector<std::string> TakeErrors();

private:
    class Watcher;

    void StartProgram();
    void OpenScene(const std::string& address);

    Player& _player;
    std::shared_ptr<Watcher> _watcher;
    std::vector<std::string> _switches;
    bool _isRunning = false;
    bool _hasAskedToQuit = false;
};

// The name, if the game speaks that language. Otherwise a FormatError.
std::string KnownLanguage(const std::string& name);

}
